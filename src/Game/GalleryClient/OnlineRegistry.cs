using static Game.GalleryClient.UploadedObjectLibrary;

namespace Game.GalleryClient;

/// <summary>Maps the keys of objects, or those of scenes, to the gallery's ids.</summary>
internal sealed class OnlineRegistry
{
    private readonly OrderedDictionary<string, UploadedObjectData> entries = [];
    private readonly Dictionary<string, string> onlineIDtoKey = [];
    private readonly List<string> onlineIDs = [];

    /// <summary>If a file contains the same id twice, it belongs to the first key.</summary>
    public OnlineRegistry(IEnumerable<UploadedObjectData>? saved = null)
    {
        foreach (var entry in saved ?? [])
        {
            if (string.IsNullOrWhiteSpace(entry?.inGameID) || entry.onlineID is null) continue;
            entries[entry.inGameID] = entry;
            onlineIDtoKey.TryAdd(entry.onlineID, entry.inGameID);
            onlineIDs.Add(entry.onlineID);
        }
    }

    public List<UploadedObjectData> Entries => [.. entries.Values];

    public UploadedObjectData? Find(string? key) => string.IsNullOrWhiteSpace(key) ? null : entries.GetValueOrDefault(key);

    public string? KeyOf(string onlineID) => onlineIDtoKey.GetValueOrDefault(onlineID);

    public bool HasOnlineID(string onlineID) => onlineIDs.Contains(onlineID);

    public void Add(string key, string onlineID, string state, string? version = null, Dictionary<string, OnlineCopy>? elsewhere = null) =>
        Add(new UploadedObjectData { inGameID = key, onlineID = onlineID, state = state, version = version, elsewhere = elsewhere });

    /// <summary>Switches to another gallery. The entries for the previous one are kept, in case the game returns to it.</summary>
    /// <param name="stateElsewhere">Returns the state of an object in a gallery that doesn't know it.</param>
    public void SwitchGallery(string from, string to, Func<string, string> stateElsewhere)
    {
        var all = Entries;
        entries.Clear();
        onlineIDtoKey.Clear();
        onlineIDs.Clear();
        foreach (var entry in all)
        {
            var copies = entry.elsewhere ??= [];
            copies[from] = new OnlineCopy { onlineID = entry.onlineID, state = entry.state, version = entry.version };
            if (copies.Remove(to, out var copy))
            {
                entry.onlineID = copy.onlineID;
                entry.state = copy.state;
                entry.version = copy.version;
            }
            else entry.state = stateElsewhere(entry.state);
            Add(entry);
        }
    }

    public bool Remove(string key)
    {
        if (!entries.Remove(key, out var entry)) return false;
        onlineIDtoKey.Remove(entry.onlineID);
        onlineIDs.Remove(entry.onlineID);
        return true;
    }

    /// <summary>Removes an id that has no key. Some save files contain a scene's own name instead of an id.</summary>
    public void RemoveOnlineID(string onlineID) => onlineIDs.Remove(onlineID);

    private void Add(UploadedObjectData entry)
    {
        entries[entry.inGameID] = entry;
        onlineIDtoKey[entry.onlineID] = entry.inGameID;
        onlineIDs.Add(entry.onlineID);
    }
}
