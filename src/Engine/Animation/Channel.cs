namespace Engine.Animation;

/// <summary>What a clip can change about a part.</summary>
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
