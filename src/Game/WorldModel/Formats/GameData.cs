using Game.WorldModel.Made;
using Game.WorldModel.Saving;

namespace Game.WorldModel.Formats;

/// <summary>A whole room as it is saved: everything that stands in it, and its walls when the player chose them.</summary>
public sealed class GameData : ISaveRecord<GameData>
{
    public List<BaseData>? objects = [];

    /// <summary>The game that wrote it. Nothing depends on it.</summary>
    public string? version;

    public DiyBgSaveData? diyBgSaveData;

    /// <summary>Only in the copy that a player uploads: names of user-made objects, without their maker, and what the gallery calls them.</summary>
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

    /// <summary>Gives everything in it an id that no other room has.</summary>
    public void RenewIds()
    {
        var renewed = new Dictionary<string, string>(); // what stands on a point may have a record of its own as well
        foreach (var record in objects ?? []) Renew(record);

        void Renew(BaseData record)
        {
            if (record.refData is { id: { Length: > 0 } id } reference)
            {
                if (!renewed.TryGetValue(id, out var own)) renewed[id] = own = ID.GenerateAlphanumeric(id.Length);
                reference.id = own;
            }
            foreach (var held in record.Held) Renew(held);
        }
    }

    /// <summary>In a downloaded room: gives the user-made objects the names that they got on this device.</summary>
    public void UpdateObjectNames(Dictionary<string, string> onlineIDtoObjectNameMap)
    {
        if (objectNameToOnlineIDMap is null || objects is null) return;
        foreach (var record in objects) Update(record);
        if (diyBgSaveData?.bgReskinnerMap is { } walls)
            foreach (var (section, look) in walls.ToArray()) walls[section] = Find(look) ?? look;

        void Update(BaseData record)
        {
            if (record.diyObjectData is { name: { } name } made) made.name = Find(name) ?? name;
            foreach (var held in record.Held) Update(held); // a castle that stands on a table
        }

        string? Find(string name) =>
            objectNameToOnlineIDMap.GetValueOrDefault(DIYObjectLibrary.GetNameWithoutDeviceId(name)) is { } onlineID ? onlineIDtoObjectNameMap.GetValueOrDefault(onlineID) : null;
    }

    public override string ToString() => $"Version:{version}\n{string.Concat((objects ?? []).Select(record => $"{record}\n"))}";
}
