namespace Engine.Animation;

/// <summary>How a curve passes through a key.</summary>
internal enum Ease
{
    /// <summary>The curve has no bend, and is level if the key is a turning point.</summary>
    Smooth,

    /// <summary>The curve changes its direction abruptly, like the path of a ball that hits the floor.</summary>
    Sharp,

    /// <summary>The value stays the same until the next key, then jumps.</summary>
    Step,
}
