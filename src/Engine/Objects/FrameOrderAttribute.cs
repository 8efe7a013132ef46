namespace Engine.Objects;

/// <summary>Sets when components of this class receive their frame step: lower numbers first, 0 by default.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class FrameOrderAttribute(int order) : Attribute
{
    /// <summary>For buttons, scroll views and the like, which handle the pointer first.</summary>
    public const int Interface = -300;

    /// <summary>For components that read the pointer for the game.</summary>
    public const int Input = -200;

    /// <summary>For components that move things or the camera with the pointer.</summary>
    public const int Drag = -100;

    public int Order { get; } = order;
}
