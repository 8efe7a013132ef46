using Engine.Objects;

namespace Game.PlaceTutorials;

/// <summary>Prepares what the tutorials of the party point at, shortly after the scene has started.</summary>
public sealed class BirthdayTutorialHIghlighters : Component
{
    private const float PreparationDelay = 1;

    [Setup] private List<TutorialIntroduction> tutorials = [];

    protected override void OnStarted() => StartRoutine(PrepareHighlights());

    private IEnumerator<Wait> PrepareHighlights()
    {
        yield return Wait.Seconds(PreparationDelay);
        tutorials.RemoveDestroyed();
        foreach (var tutorial in tutorials) tutorial.SetHighlightSetup();
    }
}
