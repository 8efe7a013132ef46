using Engine.Objects;

namespace Game.Lessons;

/// <summary>Prepares what the tutorials of the party point at, shortly after the scene has started.</summary>
public sealed class BirthdayTutorialHIghlighters : Component
{
    private const float Moment = 1;

    [Setup] private List<TutorialIntroduction> tutorials = [];

    protected override void OnStarted() => StartRoutine(PrepareHighlights());

    private IEnumerator<Wait> PrepareHighlights()
    {
        yield return Wait.Seconds(Moment);
        tutorials.RemoveGone();
        foreach (var tutorial in tutorials) tutorial.SetHighlightSetup();
    }
}
