using Engine.Objects;

namespace Engine.Content;

/// <summary>Turns the texts with which content wires things up into calls, for what reads such texts itself: clips, reactions.</summary>
public static class Calls
{
    /// <summary>
    /// Understands <c>Door.Open</c>, <c>#Glow Activate</c> and <c>{"on", "do", "with"}</c>, seen from an object.
    /// Null if there is nobody to call or no such operation; the log then says why, once.
    /// </summary>
    /// <param name="isMute">The log says nothing.</param>
    public static Interaction? Resolve(SceneObject from, Node call, bool isMute = false) => Assets.Library.Call(from, call, isMute);
}
