using Engine.Objects;

namespace Engine.Interface;

/// <summary>Children of any size, one after the other.</summary>
public abstract class Line : Layout
{
    [Setup] private float spacing;

    /// <summary>Room between neighbours.</summary>
    public float Spacing { get => spacing; set => Change(ref spacing, value); }
}
