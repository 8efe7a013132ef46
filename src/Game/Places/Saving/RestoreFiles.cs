using Engine.Content;
using Engine.Objects;
using Game.App.Navigation;
using Game.WorldModel.Formats;

namespace Game.Places.Saving;

/// <summary>
/// The first states of all places: rooms as content writes them, packed when they are asked for. A file that was saved from a room laid out by hand comes first.
/// What has neither begins empty.
/// </summary>
internal static class RestoreFiles
{
    private const string Ending = "_restoreData";

    /// <param name="path">Where the file would lie in the content.</param>
    public static Load<byte[]> Load(string path, string name) =>
        Assets.HasFile(path) ? Assets.LoadFile(path) : Loads.Start(() => SaveFormat.ToBytes(RoomOf(name) is { } room ? RoomPacker.Pack(Room.Read(room)!) : new GameData()));

    /// <summary>What has come to a place with an update since it was saved; nothing if its room can't be read.</summary>
    public static Load<List<BaseData>> LoadNews(string scene, GameData saved, IReadOnlyCollection<string> people) =>
        Loads.Start(() => Room.Read(scene) is { } room ? RoomPacker.PackNews(room, saved, people) : []);

    private static string? RoomOf(string name) =>
        Room.Names.FirstOrDefault(room => $"{new PlaceName(room).InFiles}{Ending}" == name);
}
