using Engine.Objects;

namespace Engine.Content;

/// <summary>Reads the calls that clips and reactions contain as text.</summary>
public static class Calls
{
    /// <summary>
    /// Reads a call: <c>Door.Open</c>, <c>#Glow Activate</c> or <c>{"on", "do", "with"}</c>.
    /// Returns null if there is no such target or operation, and logs the reason once.
    /// </summary>
    /// <param name="from">The object from which names are searched.</param>
    /// <param name="ignoresErrors">Whether to log nothing.</param>
    public static Interaction? Resolve(SceneObject from, Node call, bool ignoresErrors = false) =>
        Assets.Library.ReadCall(from, call, ignoresErrors);
}
