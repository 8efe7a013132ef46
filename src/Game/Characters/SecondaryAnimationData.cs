using Engine.Objects;

namespace Game.Characters;

/// <summary>The shortest and longest time between two idle animations, in seconds, and the number of these animations.</summary>
public sealed class SecondaryAnimationData : Asset
{
    [Setup] private float minRepeatTime = 11;
    [Setup] private float maxRepeatTime = 15;
    [Setup] private int numMaxIdleAnimations = 3;

    public float MinimumRepeatTime => minRepeatTime;

    public float MaximumRepeatTime => maxRepeatTime;

    public int NumMaxIdleAnimations => numMaxIdleAnimations;
}
