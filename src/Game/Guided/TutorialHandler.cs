using Engine.Objects;

namespace Game.Guided;

/// <summary>
/// Starts and ends one tutorial of a place. The steps are in an <see cref="ITutorialFlow"/> on the same object or below it.
/// </summary>
public sealed class TutorialHandler : Component
{
    [Setup] private InteractionList tutorialTriggerAction = new();
    [Setup] private InteractionList onTutorialEnded = new();
    [Setup] private List<SceneObject> triggerButtons = [];
    [Setup] private float delayBeforeTriggeringTutorial;

    /// <summary>Raised when a tutorial has been completed.</summary>
    public static event Action<TutorialManager.Tutorials, CustomEventType>? OnTutorialEndedEvent;

    [Operation]
    public void TriggerTutorial() => tutorialTriggerAction.InvokeAll();

    [Operation]
    public void WaitAndTriggerTutorial()
    {
        if (Object.IsActive) StartRoutine(TriggerLater());
    }

    public void EndTutorial(TutorialManager.Tutorials tutorial, CustomEventType customEventType)
    {
        DestroyButtons();
        OnTutorialEndedEvent.Raise(tutorial, customEventType);
        onTutorialEnded.InvokeAll();
    }

    /// <summary>Cancels the tutorial. It isn't marked as completed and can start again.</summary>
    public void CancelTutorial()
    {
        foreach (var flow in Object.AllBelow<ITutorialFlow>()) flow.Cancel();
    }

    /// <summary>Destroys the buttons that start the tutorial.</summary>
    public void DestroyButtons()
    {
        foreach (var button in triggerButtons) button.Alive()?.Destroy();
    }

    /// <summary>
    /// Destroys the tutorial after it was completed. An <see cref="EndTutorial"/> stays, since its button still leads on.
    /// </summary>
    public void Retire()
    {
        if (Get<EndTutorial>() is null) Object.Destroy();
    }

    private IEnumerator<Wait> TriggerLater()
    {
        yield return Wait.Seconds(delayBeforeTriggeringTutorial);
        TriggerTutorial();
    }
}
