using Engine.Content;
using Engine.Objects;
using Game.WorldModel.Formats;

namespace Game.WorldModel;

/// <summary>The first states of all places: files that come ready, or rooms that are packed when they are first asked for.</summary>
internal static class RestoreFiles
{
    private const string Ending = "_restoreData";

    /// <param name="path">Where the file would lie in the content.</param>
    public static Load<byte[]> Load(string path, string name)
    {
        if (!name.EndsWith(Ending, StringComparison.Ordinal)) return Assets.LoadFile(path);
        var scene = name[..^Ending.Length];
        var room = Room.Names.FirstOrDefault(room => room.Replace(GameSerializer.SERIALIZED_SCENE_PREFIX, "") == scene);
        return room is null ? Assets.LoadFile(path) : Loads.Start(() => SaveFormat.ToBytes(RoomPacker.Pack(Room.Read(room)!)));
    }
}
