using Engine.Content;
using Engine.Objects;
using Game.App.Navigation;
using Game.WorldModel.Formats;

namespace Game.Places.Saving;

/// <summary>
/// Loads the initial states of places, from a file that was saved from a room arranged by hand, or else from the room's description.
/// Places that have neither begin empty.
/// </summary>
internal static class RestoreFiles
{
    private const string Ending = "_restoreData";

    /// <param name="path">The key of the file in the content, if there is one.</param>
    public static Load<byte[]> Load(string path, string name) =>
        Assets.HasFile(path)
            ? Assets.LoadFile(path)
            : Loads.Start(() => SaveFormat.ToBytes(GetRoomName(name) is { } room ? RoomPacker.Pack(Room.Read(room)!) : new GameData()));

    /// <summary>Returns what an update has added to a place since it was saved; an empty list if its room can't be read.</summary>
    public static Load<List<BaseData>> LoadAdditions(string scene, GameData saved, IReadOnlyCollection<string> characters) =>
        Loads.Start(() => Room.Read(scene) is { } room ? RoomPacker.PackAdditions(room, saved, characters) : []);

    private static string? GetRoomName(string name) =>
        Room.Names.FirstOrDefault(room => $"{new PlaceName(room).FileName}{Ending}" == name);
}
