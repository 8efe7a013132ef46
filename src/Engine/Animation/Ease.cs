namespace Engine.Animation;

/// <summary>How a curve passes a key.</summary>
internal enum Ease
{
    /// <summary>At rest where it turns, otherwise in one sweep.</summary>
    Smooth,

    /// <summary>It arrives and leaves at speed, like a ball on the floor.</summary>
    Sharp,

    /// <summary>It waits there, and jumps to the next key.</summary>
    Step,
}
