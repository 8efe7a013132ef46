using Engine;
using Engine.Animation;
using Engine.Objects;
using Engine.Physics;

namespace Game.App.Touch;

/// <summary>Runs a list of interactions for each tap, one list after another, for example to switch a lamp on and off.</summary>
public sealed class Tappable : Component, ITouchTarget
{
    public const string OnTapStartTrigger = "OnTapStart";
    public const string OnTapCancelTrigger = "OnTapCancel";

    [Setup] private List<InteractionList> interactionsMasterList = [];
    [Setup] private OnReachedEndStrategy onReachedEnd = OnReachedEndStrategy.Loop;
    [Setup] private bool disabledOnStart;
    [Setup] private bool enableDebugMode;

    private InputHandler? inputHandler;
    private Animator? animator;
    private int nextIndex; // index of the list for the next tap

    /// <summary>Raised for every tap while enabled, even if there are no interactions.</summary>
    public event Action? OnTapEvent;

    /// <summary>The reaction to a tap after the last list.</summary>
    public enum OnReachedEndStrategy { DoNothing, Loop, Destroy }

    public bool HasInteractions => interactionsMasterList.Count > 0;

    public bool IsEnabled { get; private set; } = true;

    protected override void OnCreated()
    {
        animator = Get<Animator>();
        IsEnabled = !disabledOnStart;
    }

    protected override void OnStarted()
    {
        inputHandler = InputHandler.Instance;
        inputHandler?.OnTapStartTrellumEvent.AddListener(Object, StartPress);
        inputHandler?.OnTapEndEvent.AddListener(Object, Tap);
    }

    protected override void OnDestroyed()
    {
        InputHandler.OnDragEndEvent -= CancelPress;
        inputHandler.Alive()?.OnTapStartTrellumEvent.RemoveListener(Object);
        inputHandler.Alive()?.OnTapEndEvent.RemoveListener(Object);
    }

    [Operation]
    public void Enable() => IsEnabled = true;

    [Operation]
    public void Disable() => IsEnabled = false;

    /// <summary>Does the same as a tap by the player.</summary>
    [Operation]
    public void Tap()
    {
        InputHandler.OnDragEndEvent -= CancelPress;
        if (!IsEnabled) return;
        OnTapEvent.Raise();
        if (!HasInteractions) return;
        Debug("Tapped");
        if (nextIndex >= interactionsMasterList.Count && !StartOver()) return;
        interactionsMasterList[nextIndex++].InvokeAll();
        Debug("InteractionList Invoked");
    }

    /// <summary>Makes the next tap run the first list.</summary>
    [Operation]
    public void ResetTapState() => nextIndex = 0;

    /// <summary>Sets which list the next tap runs, starting at 1.</summary>
    [Operation]
    public void SetTapState(int state)
    {
        if (state > interactionsMasterList.Count)
            Log.Error($"{Name} - Tappable - Cannot set tap state to {state}. Not enough interactions");
        else nextIndex = Math.Max(state - 1, 0);
    }

    public void AddInteraction(InteractionList interactions) => interactionsMasterList.Add(interactions);

    public void ClearInteractions()
    {
        interactionsMasterList.Clear();
        ResetTapState();
    }

    /// <summary>Handles a tap after the last list. Returns whether to continue with the first one.</summary>
    private bool StartOver()
    {
        if (onReachedEnd == OnReachedEndStrategy.Destroy) Object.Destroy();
        if (onReachedEnd != OnReachedEndStrategy.Loop) return false;
        ResetTapState();
        return true;
    }

    private void StartPress()
    {
        InputHandler.OnDragEndEvent -= CancelPress;
        InputHandler.OnDragEndEvent += CancelPress;
        animator?.SetTrigger(OnTapStartTrigger);
    }

    /// <summary>Called at the end of a drag that began as a press on this object.</summary>
    private void CancelPress(Hit hit)
    {
        InputHandler.OnDragEndEvent -= CancelPress;
        animator?.SetTrigger(OnTapCancelTrigger);
    }

    private void Debug(string message)
    {
        if (enableDebugMode) Log.Info($"{Name}: {message}");
    }
}
