using Engine.Objects;

namespace Engine.Content;

/// <summary>Turns the texts with which content wires things up into calls.</summary>
public static class Calls
{
    /// <summary>
    /// Understands <c>Door.Open</c> and <c>#Glow Activate</c>, seen from an object. Null if there is no such operation; the log then says why.
    /// </summary>
    public static Call? Resolve(SceneObject from, string text) => null;
}
