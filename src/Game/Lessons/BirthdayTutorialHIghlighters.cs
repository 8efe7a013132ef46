using Engine.Objects;

namespace Game.Lessons;

/// <summary>A moment after the party has begun, all that its lessons point at is made ready.</summary>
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
