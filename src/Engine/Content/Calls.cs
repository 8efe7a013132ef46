using Engine.Objects;

namespace Engine.Content;

/// <summary>Turns the texts with which content wires things up into calls, for what reads such texts itself: clips, reactions.</summary>
public static class Calls
{
    /// <summary>
    /// Understands <c>Door.Open</c>, <c>#Glow Activate</c> and <c>{"on", "do", "with"}</c>, seen from an object.
    /// Null if there is nobody to call or no such operation; the log then says why, once.
    /// </summary>
    public static Call? Resolve(SceneObject from, Node call) => Assets.Library.Call(from, call);

    /// <summary>The same for a plain text from elsewhere.</summary>
    /// <param name="origin">Named in messages.</param>
    public static Call? Resolve(SceneObject from, string text, string origin = "") => Resolve(from, new ValueNode(new Origin(origin, 0), text));
}
