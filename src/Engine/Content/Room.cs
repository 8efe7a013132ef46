namespace Engine.Content;

/// <summary>What stands in a place before anybody has played there: <c>rooms/NAME.json</c>, for the game to turn into what it saves.</summary>
/// <param name="Name">The name of the scene that it belongs to.</param>
public sealed record Room(string Name, IReadOnlyList<RoomThing> Things)
{
    /// <summary>The names of all scenes that have a room.</summary>
    public static IReadOnlyList<string> Names => [.. Assets.Library.Catalogue.Folders.SelectMany(folder => folder.Rooms.Keys).Distinct()];

    /// <summary>Reads a room. Blocks: see <see cref="Assets"/>. Null if there is none.</summary>
    /// <exception cref="ContentException">Its file is damaged. Half a room would be saved as if it were all, so none is given.</exception>
    public static Room? Read(string name) => Assets.Library.Room(name);
}
