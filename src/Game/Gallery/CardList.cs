namespace Game.Gallery;

/// <summary>What the gallery has told of one kind, the newest first, and how much of that it has told again since the page was opened.</summary>
/// <param name="Name">Its first page is kept under this name.</param>
internal sealed record CardList(string Name)
{
    private readonly List<string> ids = [];

    public int currentOffset { get; private set; }

    public bool noMoreObjectsRemaining { get; private set; }

    /// <summary>The gallery is asked for all of it once more.</summary>
    public void BeginAgain() => (currentOffset, noMoreObjectsRemaining) = (0, false);

    /// <summary>There is no more: the page is empty, or all of it has come twice. Once, new things may have pushed it onto this page.</summary>
    public bool IsOver(List<string> page) => page.Count == 0 || currentOffset + page.Count > 2 * ids.Take(currentOffset).Union(page).Count();

    /// <summary>What an earlier look found.</summary>
    public void Recall(List<string> page)
    {
        if (ids.Count == 0) ids.AddRange(page);
    }

    /// <summary>
    /// The next page is there. New things stand before all others, so what was known follows where the page ends; if it doesn't, it is gone, or comes with a later page.
    /// Answers what isn't told any more.
    /// </summary>
    public List<string> Learn(List<string> page, bool isLast)
    {
        var known = isLast ? -1 : ids.FindIndex(currentOffset, id => id == page[^1]);
        var replaced = ids[currentOffset..(known < 0 ? ids.Count : known + 1)];
        ids.RemoveRange(currentOffset, replaced.Count);
        ids.InsertRange(currentOffset, page);
        return [.. replaced.Except(ids)];
    }

    /// <summary>One more thing of the page has its card.</summary>
    public void Advance() => currentOffset++;

    /// <summary>Every page has been told.</summary>
    public void End() => noMoreObjectsRemaining = true;

    /// <summary>What stands before something, the nearest first.</summary>
    public IEnumerable<string> Before(string id) => ids.Take(ids.IndexOf(id)).Reverse();
}
