namespace Engine.Content;

/// <summary>
/// The items in a place before its first visit, from <c>rooms/NAME.json</c>. The game makes its first save file from them.
/// </summary>
/// <param name="Name">The name of the scene.</param>
public sealed record Room(string Name, IReadOnlyList<RoomItem> Items)
{
    /// <summary>The names of all scenes that have a room.</summary>
    public static IReadOnlyList<string> Names => [.. Assets.Library.Catalogue.Folders.SelectMany(folder => folder.Rooms.Keys).Distinct()];

    /// <summary>Reads a room, or returns null if there is none. Blocks until it is read.</summary>
    /// <exception cref="ContentException">The file is damaged. No part of it is returned, or else the game would save it.</exception>
    public static Room? Read(string name) => Assets.Library.ReadRoom(name);
}
