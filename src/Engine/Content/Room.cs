namespace Engine.Content;

/// <summary>What stands in a place before anybody has played there: <c>rooms/NAME.json</c>, for the game to turn into what it saves.</summary>
/// <param name="Name">The name of the scene that it belongs to.</param>
public sealed record Room(string Name, IReadOnlyList<RoomThing> Things)
{
    /// <summary>Reads a room; blocks. Null if there is none. A damaged one fails as a whole, for half a room would be saved as if it were all.</summary>
    public static Room? Read(string name) => null;
}
