namespace Engine.Objects;

/// <summary>Lets a kind of component take its frame step before (or after) all others; the usual order is 0.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class FrameOrderAttribute(int order) : Attribute
{
    /// <summary>Buttons, scroll views and the like: they hear the pointer first.</summary>
    public const int Interface = -300;

    /// <summary>What reads the pointer for the game.</summary>
    public const int Input = -200;

    /// <summary>What moves things and the camera along with the pointer.</summary>
    public const int Drag = -100;

    public int Order { get; } = order;
}
