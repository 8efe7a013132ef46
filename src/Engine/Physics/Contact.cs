namespace Engine.Physics;

/// <summary>Two colliders that touch. When it is over, it serves for the next two.</summary>
internal sealed class Contact
{
    public Collider One { get; private set; } = null!;

    public Collider Other { get; private set; } = null!;

    /// <summary>The last search that found them touching.</summary>
    public long SeenBy { get; set; }

    /// <summary>The game has heard of it.</summary>
    public bool HasBegun { get; set; }

    /// <summary>It is among those of which somebody wants to hear that they last.</summary>
    public bool IsWatched { get; set; }

    public bool IsOver { get; set; }

    /// <summary>Not over, and neither of the two was switched off since.</summary>
    public bool IsPresent => !IsOver && One.IsRunning && Other.IsRunning;

    public void Join(Collider one, Collider other) => (One, Other, HasBegun, IsOver) = (one, other, false, false);

    /// <summary>While it waits for the next two it keeps nobody in memory.</summary>
    public void Part() => (One, Other) = (null!, null!);

    public Collider PartnerOf(Collider collider) => collider == One ? Other : One;
}
