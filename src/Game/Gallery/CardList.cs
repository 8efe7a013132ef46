namespace Game.Gallery;

/// <summary>
/// The ids in one of the gallery's lists, the newest first, and how many of them the gallery has confirmed since the page was opened.
/// </summary>
/// <param name="Name">The name under which the first page is cached.</param>
internal sealed record CardList(string Name)
{
    private readonly List<string> ids = [];

    public int currentOffset { get; private set; }

    public bool noMoreObjectsRemaining { get; private set; }

    /// <summary>Resets the offset, because the list is requested from its beginning again.</summary>
    public void ResetOffset()
    {
        currentOffset = 0;
        noMoreObjectsRemaining = false;
    }

    /// <summary>
    /// Whether the list has ended: the page is empty, or everything has been sent twice.
    /// Single repetitions come from new uploads, which shift the list.
    /// </summary>
    public bool IsLastPage(List<string> page) =>
        page.Count == 0 || currentOffset + page.Count > 2 * ids.Take(currentOffset).Union(page).Count();

    /// <summary>Adds the ids of a cached page.</summary>
    public void AddCachedPage(List<string> page)
    {
        if (ids.Count == 0) ids.AddRange(page);
    }

    /// <summary>
    /// Replaces the known ids at the current offset by those of the next page, up to the page's last id, or all of them if that one is new.
    /// Returns the ids that are no longer in the list.
    /// </summary>
    public List<string> MergePage(List<string> page, bool isLast)
    {
        var lastIndex = isLast ? -1 : ids.FindIndex(currentOffset, id => id == page[^1]);
        var replaced = ids[currentOffset..(lastIndex < 0 ? ids.Count : lastIndex + 1)];
        ids.RemoveRange(currentOffset, replaced.Count);
        ids.InsertRange(currentOffset, page);
        return [.. replaced.Except(ids)];
    }

    /// <summary>Moves the offset on. Call it for each id of a page.</summary>
    public void Advance() => currentOffset++;

    /// <summary>Marks the list as complete.</summary>
    public void MarkAsComplete() => noMoreObjectsRemaining = true;

    /// <summary>Returns all ids before this one, the nearest first.</summary>
    public IEnumerable<string> GetPrevious(string id) => ids.Take(ids.IndexOf(id)).Reverse();
}
