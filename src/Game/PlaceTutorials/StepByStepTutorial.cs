using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.Guided;
using Game.Guided.Talking;
using Game.Picker;
using Game.PlaceTutorials.Snapping;
using Game.UserScenes;

namespace Game.PlaceTutorials;

/// <summary>
/// Teaches step by step: the guides explain something, a spotlight shows what to press, and the player's action completes the step.
/// It always highlights the last target that is visible, so it doesn't matter which screens the player opens or closes.
/// </summary>
public partial class StepByStepTutorial : Component, ITutorialFlow
{
    private const float CheckInterval = 0.1f; // seconds between two checks of what is visible

    [Setup] private TutorialManager.Tutorials tutorial;
    [Setup] private List<Step> steps = [];
    [Setup] private TutorialManager? tutorialManager; // null in scenes that have no world
    [Setup] private TutorialUIManager tutorialUIManager = null!;
    [Setup] private DialogueManager dialogueManager = null!;
    [Setup] private Spotlight spotlight = null!;

    private List<Step> plan = [];
    private Routine? tutorialRoutine;
    private Routine? stepRoutine;
    private StepByStepTutorial? nestedTutorial;
    private ObjectPicker? catalogue;
    private SceneObject? lastItem;
    private int position = -1;
    private bool isStepCompleted;

    /// <summary>The event that completes a step.</summary>
    public enum Until { Said, Pressed, Spawned, Placed, Closed, Painted }

    public bool IsRunning => tutorialRoutine is { IsDone: false };

    /// <summary>The item that the player has made or taken out last.</summary>
    public virtual SceneObject? LastItem => lastItem.Alive();

    /// <summary>
    /// Whether the last item is in the place. If the player deletes it, it is hidden where it lies.
    /// If a character takes it home, the character is hidden.
    /// </summary>
    private bool IsLastItemHere => LastItem is { Active: true, Root.Active: true };

    protected TutorialManager.Tutorials Tutorial => tutorial;

    protected Spotlight Spotlight => spotlight;

    protected TutorialManager? Manager => tutorialManager;

    /// <summary>Whether other screens are closed at the beginning.</summary>
    protected virtual bool ClearsScreen => true;

    /// <summary>Whether the tutorial asks for an item from the catalogue.</summary>
    protected virtual bool IsInCatalogue => false;

    /// <summary>Whether the guides speak about an item that is being placed. Touching it ends the dialogue.</summary>
    protected virtual bool IsAboutPlacedItem => false;

    private Step? Current => position >= 0 && position < plan.Count ? plan[position] : null;

    [Operation]
    public virtual void Initialize()
    {
        StopRoutine(tutorialRoutine);
        tutorialRoutine = StartRoutine(RunSteps());
    }

    [Operation]
    public void Cancel() => StopRoutine(tutorialRoutine);

    /// <summary>Completes the current step. Content calls it for actions that this class can't recognise.</summary>
    [Operation]
    public void CompleteStep() => isStepCompleted = true;

    /// <summary>Completes a step that waits for a new item, and continues with this one.</summary>
    public void CompleteStepWith(SceneObject newItem)
    {
        if (Current is not { until: Until.Spawned } || !IsWanted(newItem)) return;
        lastItem = newItem;
        CompleteStep();
    }

    /// <summary>Whether a new item is the one for which the tutorial asks.</summary>
    protected virtual bool IsWanted(SceneObject newItem) => true;

    /// <summary>Returns the steps, by default those that content lists.</summary>
    protected virtual IEnumerable<Step> Plan() => steps;

    /// <summary>Sets the next step, for tutorials that choose their steps in code. Steps that were planned before are removed.</summary>
    protected void Continue(Step step)
    {
        plan.RemoveRange(position + 1, plan.Count - position - 1);
        plan.Add(step);
    }

    /// <summary>Runs before the first step.</summary>
    protected virtual IEnumerator<Wait> Introduce()
    {
        yield break;
    }

    /// <summary>Called when a step begins.</summary>
    protected virtual void Prepare(Step step) => step.begins.InvokeAll();

    /// <summary>Called after the last step. Completes the tutorial, unless it is only a hint, which has no name.</summary>
    protected virtual void OnFinished()
    {
        if (tutorial != TutorialManager.Tutorials.empty) Get<TutorialHandler>()?.EndTutorial(tutorial, CustomEventType.None);
    }

    /// <summary>Restores everything, whether the tutorial was completed or cancelled.</summary>
    protected virtual void CleanUp()
    {
        spotlight.PointAt(null, hasDarkPanels: false);
        EndDialogue();
        tutorialUIManager.HideTutorial();
        discoveryTracker.Alive()?.skipFirstInteractionEvent = false;
        foreach (var step in plan) step.spot.Show(false);
    }

    /// <summary>Runs all steps. Everything that it has started is stopped at the end, even if it is cancelled.</summary>
    private IEnumerator<Wait> RunSteps()
    {
        var isFinished = false;
        lastItem = null;
        plan = [.. Plan()];
        Listen(true);
        ClearScreen();
        try
        {
            yield return stepRoutine = StartRoutine(Introduce());
            for (position = 0; Current is { } step; position++)
            {
                isStepCompleted = false; // the player may be quicker than the guides
                if (step.pause > 0) yield return Wait.Seconds(step.pause);
                Prepare(step);
                if (step.nestedTutorial is null && (step.says is not null || step.until == Until.Said)) HighlightSubject(step);
                if (StartDialogue(step) is { } dialogueRoutine) yield return stepRoutine = dialogueRoutine;
                if (step.nestedTutorial is not null) yield return stepRoutine = StartRoutine(RunNestedTutorial(step.nestedTutorial));
                else if (step.until != Until.Said) yield return stepRoutine = StartRoutine(WaitFor(step));
                if (position == plan.Count - 1) step.then?.Invoke();
                if (step.AllowsFreePlay && position < plan.Count - 1 && tutorialManager is not null)
                    yield return stepRoutine = StartRoutine(tutorialManager.ResumeTutorial());
            }
            isFinished = true;
        }
        finally
        {
            StopRoutine(stepRoutine);
            StopRoutine(remarkRoutine);
            nestedTutorial.Alive()?.Cancel();
            Listen(false);
            AwaitPress(null);
            ObjectPickerTutorialContextSetter.Instance?.Reset(); // even if the player leaves, since the catalogue is kept
            if (!Object.IsDestroyed) CleanUp();
            position = -1;
        }
        if (isFinished) OnFinished();
        PressTappedButton();
    }

    private IEnumerator<Wait> RunNestedTutorial(StepByStepTutorial nested)
    {
        nestedTutorial = nested;
        tappedButton = null;
        if (!nested.IsRunning)
        {
            spotlight.PointAt(null, hasDarkPanels: false);
            nested.Initialize();
        }
        var item = nested.LastItem;
        yield return Wait.While(() => nested.IsRunning);
        yield return Wait.Frame; // an item that is taken back disappears in this frame
        if (item is { IsDestroyed: true } or { IsActive: false }) tutorialManager?.CancelTutorial(); // the item was taken back
    }

    private IEnumerator<Wait> WaitFor(Step step)
    {
        LookAt(step.spot, LastItem);
        if (step.AllowsFreePlay)
        {
            tutorialUIManager.HideTutorial();
            tutorialManager?.PauseTutorial();
        }
        // The dark panels keep the player from choosing another pack of items.
        else if (IsInCatalogue) catalogue.Alive()?.Get<ObjectPickerRedesigned>()?.ReturnToFirstPack();
        // If the item disappears before it is on its spot, the player has to make another one, or to call the guest again.
        while (!isStepCompleted && (step.spot is null || IsLastItemHere))
        {
            if (step is { until: Until.Spawned, isHint: true } && IsLastItemHere) CompleteStep(); // the guest was called again
            var highlighted = step.spot is null ? FindNextTarget(step) : GetPlacementTarget(LastItem!, step.spot);
            // The dark panels keep the player from scrolling a list.
            if (!step.AllowsFreePlay) highlighted?.FindAbove<ScrollView>()?.Reveal(highlighted);
            spotlight.PointAt(highlighted, hasDarkPanels: !step.AllowsFreePlay);
            if (spotlight.Target?.FindAbove<Button>() == tappedButton) PressTappedButton();
            var nextCheck = Time.Now + CheckInterval;
            yield return Wait.Frame;
            yield return Wait.Until(() => Time.Now >= nextCheck || spotlight.HasLostTarget); // the dark panels mustn't disappear in between
        }
        tappedButton = null;
        AwaitPress(null);
        spotlight.PointAt(null, hasDarkPanels: false);
        EndDialogue();
        if (isStepCompleted) yield break;
        var stepWithNewItem = plan.FindLastIndex(position, static earlier => earlier.until == Until.Spawned);
        position = Math.Max(stepWithNewItem, 0) - 1; // RunSteps adds one
    }

    protected virtual void Listen(bool on)
    {
        ObjectPicker.onObjectSpawnedEvent -= CompleteStepWith;
        DIYSpawnButton.OnTutorialTriggeredEvent -= OnItemTaken;
        TutorialSnapPoint.onSnappedEvent -= OnPlaced;
        BGPicker.OnSkinSelectedEvent -= OnPainted;
        tutorialUIManager.Alive()?.OnForceClosedEvent -= Cancel;
        if (catalogue.Alive() is not null)
        {
            catalogue!.onStaticDiyObjectSelectedEvent -= OnFurnitureTaken;
            catalogue.OnObjectPickerDismissedEvent -= OnClosed;
        }
        if (!on) return;
        ObjectPicker.onObjectSpawnedEvent += CompleteStepWith;
        DIYSpawnButton.OnTutorialTriggeredEvent += OnItemTaken;
        TutorialSnapPoint.onSnappedEvent += OnPlaced;
        BGPicker.OnSkinSelectedEvent += OnPainted;
        tutorialUIManager.OnForceClosedEvent += Cancel;
        catalogue = ObjectPicker.ObjectInstance;
        if (catalogue is null) return;
        catalogue.onStaticDiyObjectSelectedEvent += OnFurnitureTaken;
        catalogue.OnObjectPickerDismissedEvent += OnClosed;
    }

    private void OnItemTaken()
    {
        if (catalogue.Alive()?.LastSpawnedItem is { } newItem) OnTaken(newItem);
    }

    /// <summary>Called when an item was taken from the catalogue, by dragging or tapping it.</summary>
    protected virtual void OnTaken(SceneObject newItem) => CompleteStepWith(newItem);

    private void OnFurnitureTaken(SceneObject item, bool isNew) => CompleteStepWith(item);

    private void OnPlaced() => TryCompleteStep(Until.Placed);

    private void OnPainted() => TryCompleteStep(Until.Painted);

    private void OnClosed() => TryCompleteStep(Until.Closed);

    /// <summary>Completes the current step if it waits for this action of the player. Returns whether it did.</summary>
    protected bool TryCompleteStep(Until action)
    {
        if (Current?.until != action) return false;
        CompleteStep();
        return true;
    }

    /// <summary>One step: the guides' words, and the player's task.</summary>
    public sealed class Step
    {
        /// <summary>Seconds before the step begins.</summary>
        [Setup] public float pause { get; init; }

        /// <summary>Runs at the beginning, to provide what the player will need.</summary>
        [Setup] public InteractionList begins { get; init; } = new();

        [Setup] public Dialogue? says { get; init; }

        /// <summary>The buttons to press in this order, or an object to explain, by name. If empty, the player plays freely.</summary>
        [Setup] public List<string> targets { get; init; } = [];

        [Setup] public Until until { get; init; }

        /// <summary>The object to highlight, for steps that are created in code.</summary>
        public SceneObject? target { get; init; }

        /// <summary>Another tutorial that runs as a part of this one.</summary>
        [Setup] public StepByStepTutorial? nestedTutorial { get; init; }

        /// <summary>Where the player should put the new item.</summary>
        [Setup] public SceneObject? spot { get; init; }

        /// <summary>Whether the step only points at its target. Everything else can be pressed as well.</summary>
        [Setup] public bool isHint { get; init; }

        /// <summary>Runs at the end, if no other step follows.</summary>
        public Action? then { get; init; }

        /// <summary>Whether the player plays freely meanwhile.</summary>
        internal bool AllowsFreePlay => until != Until.Said && (isHint || (targets.Count == 0 && target is null));
    }
}
