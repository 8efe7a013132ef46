using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.Guided;
using Game.Guided.Talking;
using Game.Lessons.Spots;
using Game.Picker;
using Game.UserScenes;

namespace Game.Lessons;

/// <summary>
/// Teaches step by step what content lists: the guides say a few words, the light falls on what is to be pressed, and it goes on when the player has done it.
/// It points at the furthest thing on the way that can be seen, so it doesn't matter what the child has opened before, or shuts again.
/// </summary>
public partial class Lesson : Component, ITutorialFlow
{
    private const float Patience = 0.1f; // seconds until the next look at what can be seen by now

    [Setup] private TutorialManager.Tutorials tutorial;
    [Setup] private List<Step> steps = [];
    [Setup] private TutorialManager? tutorialManager; // none where there is no world to rest
    [Setup] private TutorialUIManager tutorialUIManager = null!;
    [Setup] private DialogueManager dialogueManager = null!;
    [Setup] private Spotlight spotlight = null!;

    private List<Step> plan = [];
    private Routine? teaching;
    private Routine? stepping;
    private Lesson? helper;
    private ObjectPicker? catalogue;
    private SceneObject? made;
    private int position = -1;
    private bool hasHappened;

    /// <summary>What ends a step.</summary>
    public enum Until { Said, Pressed, Spawned, Placed, Closed, Painted }

    public bool IsRunning => teaching is { IsDone: false };

    /// <summary>What the player has made or taken out last.</summary>
    public virtual SceneObject? Made => made.Alive();

    protected TutorialManager.Tutorials Tutorial => tutorial;

    protected Spotlight Spotlight => spotlight;

    protected TutorialManager? Manager => tutorialManager;

    /// <summary>Whatever else lies open makes room for it.</summary>
    protected virtual bool ClearsScreen => true;

    /// <summary>The guides speak of a piece that lies at hand. It stays within reach, and whoever takes hold of it has heard enough.</summary>
    protected virtual bool IsAboutPiece => false;

    private Step? Current => position >= 0 && position < plan.Count ? plan[position] : null;

    [Operation]
    public virtual void Initialize()
    {
        StopRoutine(teaching);
        teaching = StartRoutine(Teach());
    }

    [Operation]
    public void Cancel() => StopRoutine(teaching);

    /// <summary>The player has done what was asked, and only content knows how.</summary>
    [Operation]
    public void GoOn() => hasHappened = true;

    /// <summary>The player has made or taken out something, and the lesson goes on with that.</summary>
    public void GoOnWith(SceneObject thing)
    {
        if (Current is not { until: Until.Spawned }) return;
        made = thing;
        GoOn();
    }

    /// <summary>What is taught this time; usually what content lists.</summary>
    protected virtual IEnumerable<Step> Plan() => steps;

    /// <summary>The next step, for who finds the way in code. Whatever was planned after the present one is forgotten.</summary>
    protected void Continue(Step step)
    {
        plan.RemoveRange(position + 1, plan.Count - position - 1);
        plan.Add(step);
    }

    /// <summary>What comes before the first step.</summary>
    protected virtual IEnumerator<Wait> Introduce()
    {
        yield break;
    }

    /// <summary>A step begins.</summary>
    protected virtual void Prepare(Step step) => step.begins.InvokeAll();

    /// <summary>The player has done it all. A hint without a name teaches nothing, and doesn't end what is taught beside it.</summary>
    protected virtual void OnLearned()
    {
        if (tutorial != TutorialManager.Tutorials.empty) Get<TutorialHandler>()?.EndTutorial(tutorial, CustomEventType.None);
    }

    /// <summary>Puts everything back, learned or not.</summary>
    protected virtual void Leave()
    {
        spotlight.PointAt(null, dims: false);
        BeSilent();
        tutorialUIManager.HideTutorial();
        ownIdea.Alive()?.skipFirstInteractionEvent = false;
        foreach (var step in plan) step.spot.Show(false);
    }

    /// <summary>All that it begins ends here, whichever way it is left.</summary>
    private IEnumerator<Wait> Teach()
    {
        var isLearned = false;
        plan = [.. Plan()];
        Listen(true);
        ClearScreen();
        try
        {
            yield return stepping = StartRoutine(Introduce());
            for (position = 0; Current is { } step; position++)
            {
                if (step.pause > 0) yield return Wait.Seconds(step.pause);
                Prepare(step);
                if (step.lesson is null && (step.says is not null || step.until == Until.Said)) ShowSubject(step);
                if (Speak(step) is { } talk) yield return stepping = talk;
                if (step.lesson is not null) yield return stepping = StartRoutine(LetTeach(step.lesson));
                else if (step.until != Until.Said) yield return stepping = StartRoutine(WaitFor(step));
                if (position == plan.Count - 1) step.then?.Invoke();
                if (step.LetsPlay && position < plan.Count - 1 && tutorialManager is not null) yield return stepping = StartRoutine(tutorialManager.ExplainAgain());
            }
            isLearned = true;
        }
        finally
        {
            StopRoutine(stepping);
            StopRoutine(remark);
            helper.Alive()?.Cancel();
            Listen(false);
            Arm(null);
            if (!Object.IsGone) Leave();
            position = -1;
        }
        if (isLearned) OnLearned();
        PressWhatWasMeant();
    }

    private IEnumerator<Wait> LetTeach(Lesson other)
    {
        (helper, meant) = (other, null);
        if (!other.IsRunning)
        {
            spotlight.PointAt(null, dims: false);
            other.Initialize();
        }
        var piece = other.Made;
        yield return Wait.While(() => other.IsRunning);
        yield return Wait.Frame; // what is taken back is only just going
        if (piece is { IsGone: true } or { IsActive: false }) tutorialManager?.CancelTutorial(); // who took it back again still wishes for it
    }

    private IEnumerator<Wait> WaitFor(Step step)
    {
        hasHappened = false;
        LookAt(step.spot, Made);
        if (step.LetsPlay)
        {
            tutorialUIManager.HideTutorial();
            tutorialManager?.LetPlay();
        }
        // What has been eaten or thrown away before it was in its place is made once more.
        while (!hasHappened && (step.spot is null || Made is not null))
        {
            spotlight.PointAt(step.spot is null ? FindNext(step) : Place(Made!, step.spot), dims: !step.LetsPlay);
            if (spotlight.Target?.FindAbove<Button>() == meant) PressWhatWasMeant();
            yield return Wait.Seconds(Patience);
        }
        meant = null;
        Arm(null);
        spotlight.PointAt(null, dims: false);
        BeSilent();
        if (!hasHappened) position = Math.Max(plan.FindLastIndex(position, static one => one.until == Until.Spawned), 0) - 1;
    }

    protected virtual void Listen(bool on)
    {
        ObjectPicker.onObjectSpawnedEvent -= GoOnWith;
        DIYSpawnButton.OnTutorialTriggeredEvent -= OnThingTaken;
        TutorialSnapPoint.onSnappedEvent -= OnPlaced;
        BGPicker.OnSkinSelectedEvent -= OnPainted;
        tutorialUIManager.Alive()?.OnForceClosedEvent -= Cancel;
        if (catalogue.Alive() is not null)
        {
            catalogue!.onStaticDiyObjectSelectedEvent -= OnFurnitureTaken;
            catalogue.OnObjectPickerDismissedEvent -= OnClosed;
        }
        if (!on) return;
        ObjectPicker.onObjectSpawnedEvent += GoOnWith;
        DIYSpawnButton.OnTutorialTriggeredEvent += OnThingTaken;
        TutorialSnapPoint.onSnappedEvent += OnPlaced;
        BGPicker.OnSkinSelectedEvent += OnPainted;
        tutorialUIManager.OnForceClosedEvent += Cancel;
        catalogue = ObjectPicker.ObjectInstance;
        if (catalogue is null) return;
        catalogue.onStaticDiyObjectSelectedEvent += OnFurnitureTaken;
        catalogue.OnObjectPickerDismissedEvent += OnClosed;
    }

    private void OnThingTaken()
    {
        if (catalogue.Alive()?.LastTaken is { } thing) OnTaken(thing);
    }

    /// <summary>Something came out of the catalogue: into the hand, or it falls.</summary>
    protected virtual void OnTaken(SceneObject thing) => GoOnWith(thing);

    private void OnFurnitureTaken(SceneObject piece, bool isNew) => GoOnWith(piece);

    private void OnPlaced() => Hear(Until.Placed);

    private void OnPainted() => Hear(Until.Painted);

    private void OnClosed() => Hear(Until.Closed);

    /// <summary>Whether the player was asked for that.</summary>
    protected bool Hear(Until what)
    {
        if (Current?.until != what) return false;
        GoOn();
        return true;
    }

    /// <summary>What is said, and what is to be done.</summary>
    public sealed class Step
    {
        /// <summary>Seconds before it begins.</summary>
        [Setup] public float pause { get; init; }

        /// <summary>Lays out what the child will need.</summary>
        [Setup] public InteractionList begins { get; init; } = new();

        [Setup] public Dialogue? says { get; init; }

        /// <summary>Names of what is pressed one after the other, or of what is spoken of. Without any, the child plays, and does it on the way.</summary>
        [Setup] public List<string> way { get; init; } = [];

        [Setup] public Until until { get; init; }

        /// <summary>Who plans a step in code knows the thing itself, and needs no name.</summary>
        public SceneObject? target { get; init; }

        /// <summary>Another lesson that is a part of this one.</summary>
        [Setup] public Lesson? lesson { get; init; }

        /// <summary>Where the thing that was made is to be put.</summary>
        [Setup] public SceneObject? spot { get; init; }

        /// <summary>Only points at it; everything else can be pressed as well.</summary>
        [Setup] public bool isHint { get; init; }

        /// <summary>Runs at its end, if nothing is planned after it.</summary>
        public Action? then { get; init; }

        /// <summary>Meanwhile the place is the player's.</summary>
        internal bool LetsPlay => until != Until.Said && (isHint || (way.Count == 0 && target is null));
    }
}
