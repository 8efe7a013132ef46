using Engine.Objects;

namespace Game.Guided;

/// <summary>One thing that a place teaches. Beside it or below it is the flow that does so.</summary>
public sealed class TutorialHandler : Component
{
    [Setup] private InteractionList tutorialTriggerAction = new();
    [Setup] private InteractionList onTutorialEnded = new();
    [Setup] private List<SceneObject> triggerButtons = [];
    [Setup] private float delayBeforeTriggeringTutorial;

    /// <summary>The player has learned it.</summary>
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

    /// <summary>Nothing is learned; it begins anew another time.</summary>
    public void CancelTutorial()
    {
        foreach (var flow in Object.AllBelow<ITutorialFlow>()) flow.Cancel();
    }

    /// <summary>Nobody needs the way to a lesson that is over.</summary>
    public void DestroyButtons()
    {
        foreach (var button in triggerButtons) button.Alive()?.Destroy();
    }

    /// <summary>It is learned. Whoever still has a way to show stays until the player takes it.</summary>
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
