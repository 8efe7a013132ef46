using Game.WorldModel.DiyObjects;
using Game.WorldModel.Saving;

namespace Game.WorldModel.Formats;

/// <summary>The save record of a whole room: everything that stands in it, and its walls if the player chose them.</summary>
public sealed class GameData : ISaveRecord<GameData>
{
    private const string Deleted = "#"; // a name that no object has

    public List<BaseData>? objects = [];

    /// <summary>Version of the game that wrote the record. It is only sent to the gallery, with an uploaded room.</summary>
    public string? version;

    public DiyBgSaveData? diyBgSaveData;

    /// <summary>Set only in uploaded rooms: names of player-made objects, without the maker's id, and their ids in the gallery.</summary>
    public Dictionary<string, string>? objectNameToOnlineIDMap;

    public GameData() : this("X.X.X") { }

    public GameData(string version) => this.version = version;

    static int ISaveRecord<GameData>.FieldCount => 4;

    static void ISaveRecord<GameData>.Visit(GameData room, ref SaveFields fields)
    {
        fields.Next(ref room.objects);
        fields.Next(ref room.version);
        fields.Next(ref room.diyBgSaveData);
        fields.Next(ref room.objectNameToOnlineIDMap);
    }

    public void Add(BaseData record) => (objects ??= []).Add(record);

    public Version? GetVersion() => Version.TryParse(version, out var parsed) ? parsed : null;

    /// <summary>Gives everything in the room a new id that no other room uses.</summary>
    public void RenewIds()
    {
        var renewed = new Dictionary<string, string>(); // an item on a snap point may have a second record with the same id
        foreach (var record in objects ?? []) Renew(record);

        void Renew(BaseData record)
        {
            if (record.refData is { id: { Length: > 0 } id } reference)
            {
                if (!renewed.TryGetValue(id, out var newId)) renewed[id] = newId = ID.GenerateAlphanumeric(id.Length);
                reference.id = newId;
            }
            foreach (var held in record.Held) Renew(held);
        }
    }

    /// <summary>Replaces the names of player-made objects in a downloaded room by those that they got on this device.</summary>
    public void UpdateObjectNames(Dictionary<string, string> onlineIDtoObjectNameMap)
    {
        if (objectNameToOnlineIDMap is null || objects is null) return;
        foreach (var record in objects) Update(record);
        if (diyBgSaveData?.bgReskinnerMap is { } walls)
            foreach (var (section, look) in walls.ToArray()) walls[section] = Find(look) ?? look;

        void Update(BaseData record)
        {
            if (record.diyObjectData is { name: { } name } diyObject) diyObject.name = Find(name) ?? name;
            foreach (var held in record.Held) Update(held); // for example a toy castle on a table
        }

        string? Find(string name) =>
            objectNameToOnlineIDMap.GetValueOrDefault(DIYObjectLibrary.GetNameWithoutDeviceId(name)) is { } onlineID
                ? onlineIDtoObjectNameMap.GetValueOrDefault(onlineID)
                : null;
    }

    /// <summary>
    /// Updates the names of player-made objects as <see cref="UpdateObjectNames"/> does, and marks those as deleted that weren't downloaded
    /// with the room. Otherwise, this player's objects with the same names would appear in their place.
    /// </summary>
    /// <param name="playerId">The id in the names of this player's own objects. They stay in the room if the player gets it back.</param>
    public void UpdateDownloadedObjects(Dictionary<string, string> onlineIDtoObjectNameMap, string playerId)
    {
        if (objectNameToOnlineIDMap is null) return;
        foreach (var record in BaseData.Flatten(objects ?? []))
            if (record.diyObjectData is { name: { } name } diyObject
                && (name.Contains('#') || diyObject.type == (uint)DiyObjectType.PresetCharacter)
                && !name.EndsWith($"#{playerId}", StringComparison.Ordinal) && !IsDownloaded(name))
                record.diyObjectData = new DIYObjectData { name = Deleted };
        if (diyBgSaveData?.bgReskinnerMap is { } walls)
        {
            foreach (var (section, look) in walls.ToArray()) // those of the game itself weren't uploaded
                if (objectNameToOnlineIDMap.ContainsKey(DIYObjectLibrary.GetNameWithoutDeviceId(look)) && !IsDownloaded(look))
                    walls[section] = Deleted;
        }
        UpdateObjectNames(onlineIDtoObjectNameMap);

        bool IsDownloaded(string name) =>
            objectNameToOnlineIDMap.TryGetValue(DIYObjectLibrary.GetNameWithoutDeviceId(name), out var onlineID)
                && onlineIDtoObjectNameMap.ContainsKey(onlineID);
    }

    public override string ToString() => $"Version:{version}\n{string.Concat((objects ?? []).Select(record => $"{record}\n"))}";
}
