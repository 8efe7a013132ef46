namespace Engine.Animation;

/// <summary>The values of a part that a clip can change. They are explained in docs/animations.md.</summary>
internal enum Channel
{
    Move,
    Turn,
    Scale,
    Shift,
    About,
    Alpha,
    Trail,
    Lag,
    Keep,
    Upright,
    Plant,
    Look,
    Go,
}
