namespace Engine.Physics;

/// <summary>Two colliders that touch.</summary>
internal sealed class Contact
{
    public Collider One = null!;
    public Collider Other = null!;

    /// <summary>The game has heard of it.</summary>
    public bool HasBegun;

    public bool IsOver;

    /// <summary>The last search that found them touching.</summary>
    public long SeenBy;

    public bool AreBothOn => One.IsRunning && Other.IsRunning;
}
