using System.Numerics;
using Engine.Animation;
using Engine.Objects;
using Game.App;
using Game.App.Audio;
using Game.App.Screens;
using Game.Characters.Meeting;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Characters;

/// <summary>
/// A character of the doll's house. It can be carried and seated, holds, wears, eats and drinks what it is given, and greets others.
/// This class only sets triggers of the character's animator. The animations are part of the content.
/// </summary>
public partial class Character : Component, ICharacter
{
    public static readonly string SECONDARY_ANIMATION_TRIGGER_PREFIX = "IdleSecondary";
    public static readonly string resetTrigger = "Reset";
    public static readonly string spawnedTrigger = "OnSpawnedInScene";
    public static readonly string sittingTrigger = "OnSit";

    [Setup] private Animator? animator;
    [Setup] private CharInteractionsMap? charInteractionsMap;
    [Setup] private ObjectInteractionData? objectInteractionData;
    [Setup] private string sharesTastesWith = CharInteractionsMap.DIY_CHAR_NAME;
    [Setup] private float characterProximityThreshold = 5;
    [Setup] private SecondaryAnimationData? secondaryAnimationData;
    [Setup] private List<CharacterSnapPoint> snapPoints = [];

    private Base? _base;
    private Draggable? draggable;
    private Snappable? snappable;
    private SFXPlayer? sfxPlayer;
    private CharacterBodyPart[] bodyParts = [];
    private Routine? secondaryAnimationCoroutine;
    private float targetYCoordinate;
    private bool hasStarted;

    public static event Action<Character>? OnEnabledEvent;
    public static event Action<Character>? OnDisabledEvent;
    public static event Action? OnCharacterFallStartEvent;

    /// <summary>Turns idle animations off, for the mirror of the dressing room and for the character editors.</summary>
    public bool shouldNotPlaySecondaryAnimation { get; set; }

    /// <summary>Name of the character whose reactions to items this one shares, unless it has its own.</summary>
    public string SharesTastesWith => sharesTastesWith;

    public float CharacterProximityThresholdSquared => characterProximityThreshold * characterProximityThreshold;

    /// <summary>Height at which the character stands, or will stand after its fall.</summary>
    public float TargetYCoordinate => draggable is { IsFalling: true } ? targetYCoordinate : Base.GetBottomEdgeCoordinate;

    /// <summary>The character that holds the bag in which this one sits, null if there is none.</summary>
    public Character? Carrier => Object.Parent?.FindAbove<Character>();

    private Base Base => _base ??= this.GetRequired<Base>();

    private bool CanPlaySecondaryAnimation => !shouldNotPlaySecondaryAnimation && holdables.Count == 0;

    protected override void OnCreated()
    {
        draggable = Get<Draggable>();
        snappable = Get<Snappable>();
        sfxPlayer = Get<SFXPlayer>();
        animator ??= Get<Animator>();
        RegisterEventHandlers();
        animator?.PausesOffScreen = false;
        CollectDialogueTriggers();
        bodyParts = [.. Object.AllBelow<CharacterBodyPart>(inactiveToo: true)];
        foreach (var part in bodyParts) part.Initialize();
        mouth = Object.FindBelow<Mouth>();
        FindSnapPoints();
        objectInteractionData?.Initialize();
    }

    protected override void OnStarted()
    {
        hasStarted = true;
        StartSecondaryAnimationSystem();
    }

    protected override void OnEnabled()
    {
        if (hasStarted) ResumeAnimations();
        OnEnabledEvent.Raise(this);
    }

    protected override void OnDisabled() => OnDisabledEvent.Raise(this);

    protected override void OnDestroyed()
    {
        DeregisterEventHandlers();
        ClearInteractionPoint();
    }

    /// <summary>Returns the name of the character's template, or the name that a player gave it.</summary>
    public string GetName() => Base.GetName();

    public void SetName(string name) => Base.SetName(name);

    /// <summary>Moves the character to the position of another object.</summary>
    public void SetPosition(SceneObject target)
    {
        if (draggable is not null) draggable.MoveWithoutFall(target.Position);
        else Base.TargetPosition = target.Position;
    }

    /// <summary>Moves a restored character back to the microphone that it was using, and onto the surface below.</summary>
    public void SettleAfterLoading()
    {
        if (!IsActiveAndEnabled || snappable is { IsSnapped: true }) return;
        if (MicList.FindMicOf(this) is { } mic) MoveToMic(mic);
        draggable?.Spawned(forceSetSpawned: true);
    }

    /// <summary>Plays the sitting animation. A seated character can be fed.</summary>
    [Operation]
    public void Sit()
    {
        RestartSecondaryAnimationSystem();
        animator?.SetTrigger(sittingTrigger);
        canConsumeEdibles = true;
    }

    /// <summary>Takes the character off its seat.</summary>
    public void Unsnap() => snappable?.Unsnap(wasDisplaced: false);

    /// <summary>Plays an idle animation every few seconds, as long as the character's hands are empty.</summary>
    [Operation]
    public void StartSecondaryAnimationSystem()
    {
        if (secondaryAnimationData is null || !CanPlaySecondaryAnimation
            || !IsActiveAndEnabled || secondaryAnimationCoroutine is { IsDone: false })
            return;
        secondaryAnimationCoroutine = StartRoutine(SecondaryAnimationCoroutine(secondaryAnimationData));
    }

    [Operation]
    public void StopSecondaryAnimationSystem()
    {
        // A pending reset would cut the next animation short.
        animator?.ResetTrigger(resetTrigger);
        StopRoutine(secondaryAnimationCoroutine);
        secondaryAnimationCoroutine = null;
    }

    /// <summary>Plays the sound of a yawn. Characters behind a screen yawn silently, since players wouldn't see who it is.</summary>
    [Operation]
    public void Yawn()
    {
        if (!Foreground.IsTaken) sfxPlayer?.PlaySFXClip06();
    }

    /// <summary>Resumes idle animations and the poses of the hands, which end when a character is hidden.</summary>
    private void ResumeAnimations()
    {
        RestoreHoldingPoses();
        StartSecondaryAnimationSystem();
    }

    private void RestartSecondaryAnimationSystem()
    {
        StopSecondaryAnimationSystem();
        StartSecondaryAnimationSystem();
    }

    private IEnumerator<Wait> SecondaryAnimationCoroutine(SecondaryAnimationData timing)
    {
        while (true)
        {
            yield return Wait.Seconds(
                timing.MinimumRepeatTime + GameRandom.Shared.NextSingle() * (timing.MaximumRepeatTime - timing.MinimumRepeatTime));
            animator?.SetTrigger($"{SECONDARY_ANIMATION_TRIGGER_PREFIX}{GameRandom.Shared.Next(timing.NumMaxIdleAnimations) + 1}");
        }
    }

    private void RegisterEventHandlers()
    {
        if (draggable is null) return;
        draggable.OnPickedUpEvent += OnPickedUp;
        draggable.OnDroppedEvent += OnDropped;
        draggable.OnFallStartEvent += OnFallStart;
    }

    private void DeregisterEventHandlers()
    {
        if (draggable is null) return;
        draggable.OnPickedUpEvent -= OnPickedUp;
        draggable.OnDroppedEvent -= OnDropped;
        draggable.OnFallStartEvent -= OnFallStart;
    }

    private void OnPickedUp()
    {
        UnsnapFromMic();
        StopInteractingWithPoint();
        StopSecondaryAnimationSystem();
        canConsumeEdibles = false;
    }

    private void OnDropped()
    {
        Interact();
        StartSecondaryAnimationSystem();
        canConsumeEdibles = true;
    }

    private void OnFallStart(Vector3 destination)
    {
        targetYCoordinate = destination.Y;
        OnCharacterFallStartEvent.Raise();
    }
}
