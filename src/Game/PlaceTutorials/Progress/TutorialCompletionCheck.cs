/*
 * Reads the saved tutorial progress and runs one of two interaction lists per check. The mode
 * decides whether enabling or starting the component triggers the check, while OnForceCheck runs
 * it in every mode.
 */
using Engine.Objects;
using Game.App.Storing;
using Game.Guided;

namespace Game.PlaceTutorials.Progress;

/// <summary>Runs one of two lists of interactions, depending on whether a tutorial is completed.</summary>
public sealed class TutorialCompletionCheck : Component
{
    [Setup] private Mode mode;
    [Setup] private TutorialManager.Tutorials tutorial;
    [Setup] private TutorialManager.Tutorials optionalTutorial;
    [Setup] private bool useOptionalTutorialForChecking;
    [Setup] private InteractionList ifCompleted = new();
    [Setup] private InteractionList ifNotCompleted = new();

    public enum Mode { OnEnable, OnStart, None }

    protected override void OnEnabled()
    {
        if (mode == Mode.OnEnable) Check();
    }

    protected override void OnStarted()
    {
        if (mode == Mode.OnStart) Check();
    }

    [Operation]
    public void OnForceCheck() => Check();

    /// <summary>Repeats the check whenever the object is activated.</summary>
    [Operation]
    public void SetModeToEnable() => mode = Mode.OnEnable;

    private void Check()
    {
        // The second tutorial counts only if useOptionalTutorialForChecking is set, and then both
        // must be finished: with the first finished and the second not, ifNotCompleted runs.
        var isCompleted = TutorialSerializer.HasFinishedTutorial(tutorial)
            && (!useOptionalTutorialForChecking || TutorialSerializer.HasFinishedTutorial(optionalTutorial));
        (isCompleted ? ifCompleted : ifNotCompleted).InvokeAll();
    }
}
