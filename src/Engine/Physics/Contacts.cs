using Engine.Objects;

namespace Engine.Physics;

/// <summary>Tells components which colliders touch theirs.</summary>
internal static class Contacts
{
    /// <summary>Finds what touches now, and tells of what began, lasts and ended.</summary>
    public static void Step() { }

    /// <summary>Ends the contacts of a tree that is about to be destroyed.</summary>
    public static void End(SceneObject tree) { }

    public static void End(Collider collider) { }
}
