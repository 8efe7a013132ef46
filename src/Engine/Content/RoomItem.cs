using System.Numerics;

namespace Engine.Content;

/// <summary>An item in a room, with the items that it holds.</summary>
/// <param name="Template">The key of the template.</param>
/// <param name="Position">The position in the world.</param>
/// <param name="Path">The path within the file, such as <c>0/holds/1</c>. Ids are made from it, so it only changes with the file.</param>
/// <param name="IsOpen">Whether its door is open; null if the file doesn't say.</param>
/// <param name="Holds">The items in or on it.</param>
/// <param name="Points">The items on its snap points, by the names of the points.</param>
public sealed record RoomItem(
    string Template, Vector3 Position, string Path, bool? IsOpen,
    IReadOnlyList<RoomItem> Holds, IReadOnlyDictionary<string, RoomItem> Points);
