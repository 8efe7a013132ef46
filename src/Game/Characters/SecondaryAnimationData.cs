using Engine.Objects;

namespace Game.Characters;

/// <summary>How often characters play an idle animation, and how many of these there are.</summary>
public sealed class SecondaryAnimationData : Asset
{
    [Setup] private float minRepeatTime = 11;
    [Setup] private float maxRepeatTime = 15;
    [Setup] private int numMaxIdleAnimations = 3;

    public float MinimumRepeatTime => minRepeatTime;

    public float MaximumRepeatTime => maxRepeatTime;

    public int NumMaxIdleAnimations => numMaxIdleAnimations;
}
