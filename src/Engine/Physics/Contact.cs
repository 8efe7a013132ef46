namespace Engine.Physics;

/// <summary>Two colliders that touch. The object is reused after the contact has ended.</summary>
internal sealed class Contact
{
    public Collider One { get; private set; } = null!;

    public Collider Other { get; private set; } = null!;

    /// <summary>The number of the last search that found the contact.</summary>
    public long LastSearch { get; set; }

    /// <summary>Whether the beginning of the contact has been reported.</summary>
    public bool HasBegun { get; set; }

    /// <summary>Whether the contact is reported in each physics step.</summary>
    public bool IsWatched { get; set; }

    public bool IsOver { get; set; }

    /// <summary>Whether the contact hasn't ended and both colliders are still enabled.</summary>
    public bool IsPresent => !IsOver && One.IsRunning && Other.IsRunning;

    public void Start(Collider one, Collider other)
    {
        One = one;
        Other = other;
        HasBegun = false;
        IsOver = false;
    }

    /// <summary>Removes the references, so that an unused contact keeps no objects in memory.</summary>
    public void Clear()
    {
        One = null!;
        Other = null!;
    }

    public Collider GetOther(Collider collider) => collider == One ? Other : One;
}
