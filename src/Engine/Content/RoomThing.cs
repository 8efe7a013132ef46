using System.Numerics;

namespace Engine.Content;

/// <summary>One thing of a room, with what it holds.</summary>
/// <param name="Is">The key of its template.</param>
/// <param name="Position">Where it stands in the world.</param>
/// <param name="Place">Its place in the file, such as <c>0/holds/1</c>: never changes unless the file does, so ids can be made from it.</param>
/// <param name="Open">Whether a door stands open; null when the file doesn't say.</param>
/// <param name="Holds">The things in or on it.</param>
/// <param name="Points">The things on its snap points, by the points' names.</param>
public sealed record RoomThing(
    string Is, Vector3 Position, string Place, bool? Open, IReadOnlyList<RoomThing> Holds, IReadOnlyDictionary<string, RoomThing> Points);
