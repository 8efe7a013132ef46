using Engine.Objects;

namespace Game.Guided;

/// <summary>A place's first words to a new player. There are none yet: it only says when they are over.</summary>
public sealed class IntroductionFTUE : Component
{
    public static event Action? OnIntroductionFinishedEvent;

    [Operation]
    public void Finish() => OnIntroductionFinishedEvent.Raise();
}
