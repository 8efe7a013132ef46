/*
 * Runs one of two interaction lists, depending on whether one saved tutorial, or two together, is
 * finished; mode picks the moment, and OnForceCheck works in every mode.
 */
using Engine.Objects;
using Game.App.Storing;
using Game.Guided;

namespace Game.Lessons.Gates;

/// <summary>Lets content do one thing when something is learned, and another when it isn't.</summary>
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
        // Mode is read at each enabling, so SetModeToEnable runs no check itself and counts from
        // the next one.
        if (mode == Mode.OnEnable) Check();
    }

    protected override void OnStarted()
    {
        if (mode == Mode.OnStart) Check();
    }

    [Operation]
    public void OnForceCheck() => Check();

    /// <summary>From now on it looks whenever it is shown.</summary>
    [Operation]
    public void SetModeToEnable() => mode = Mode.OnEnable;

    private void Check()
    {
        // With tutorial finished and optionalTutorial not, ifCompleted runs if the flag is off,
        // ifNotCompleted if it is on.
        var isCompleted = TutorialSerializer.HasFinishedTutorial(tutorial) && (!useOptionalTutorialForChecking || TutorialSerializer.HasFinishedTutorial(optionalTutorial));
        (isCompleted ? ifCompleted : ifNotCompleted).InvokeAll();
    }
}
