using Engine;
using Engine.Animation;
using Engine.Objects;
using Engine.Physics;

namespace Game.App.Touch;

/// <summary>Answers taps: each one runs the next list of reactions, so that a lamp goes on, then off.</summary>
public sealed class Tappable : Component, IAnswersTouch
{
    public const string OnTapStartTrigger = "OnTapStart";
    public const string OnTapCancelTrigger = "OnTapCancel";

    [Setup] private List<InteractionList> interactionsMasterList = [];
    [Setup] private OnReachedEndStrategy onReachedEnd = OnReachedEndStrategy.Loop;
    [Setup] private bool disabledOnStart;
    [Setup] private bool enableDebugMode;

    private InputHandler? inputHandler;
    private Animator? animator;
    private bool isEnabled = true;
    private int next; // the list that the next tap runs

    /// <summary>Every tap while it is enabled, also when there is nothing to run.</summary>
    public event Action? OnTapEvent;

    /// <summary>What a tap does after the last list.</summary>
    public enum OnReachedEndStrategy { DoNothing, Loop, Destroy }

    public bool HasInteractions => interactionsMasterList.Count > 0;

    protected override void OnCreated()
    {
        animator = Get<Animator>();
        isEnabled = !disabledOnStart;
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
    public void Enable() => isEnabled = true;

    [Operation]
    public void Disable() => isEnabled = false;

    /// <summary>Does what a finished tap does.</summary>
    [Operation]
    public void Tap()
    {
        InputHandler.OnDragEndEvent -= CancelPress;
        if (!isEnabled) return;
        OnTapEvent.Raise();
        if (!HasInteractions) return;
        Debug("Tapped");
        if (next >= interactionsMasterList.Count && !StartOver()) return;
        interactionsMasterList[next++].InvokeAll();
        Debug("InteractionList Invoked");
    }

    /// <summary>The next tap runs the first list.</summary>
    [Operation]
    public void ResetTapState() => next = 0;

    /// <summary>Chooses the list that the next tap runs, counted from 1.</summary>
    [Operation]
    public void SetTapState(int state)
    {
        if (state > interactionsMasterList.Count) Log.Error($"{Name} - Tappable - Cannot set tap state to {state}. Not enough interactions");
        else next = Math.Max(state - 1, 0);
    }

    public void AddInteraction(InteractionList interactions) => interactionsMasterList.Add(interactions);

    public void ClearInteractions()
    {
        interactionsMasterList.Clear();
        ResetTapState();
    }

    /// <summary>All lists have run: whether to begin anew.</summary>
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

    /// <summary>The press has become a drag, and that is over.</summary>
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
