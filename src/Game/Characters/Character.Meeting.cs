using Engine;
using Engine.Objects;
using Engine.Storage;
using Game.App;
using Game.Characters.Meeting;
using Game.WorldModel;

namespace Game.Characters;

// Whom and what she turns to when she is put down.
public partial class Character
{
    public static readonly string stopTalkingTrigger = "StopTalking";
    public static readonly string introducedKeyPrefix = "HasIntroduced_";

    private const string MicDialogue = "MicDialogue";

    [Setup] private string introductionDialogueTrigger = "Introduction";

    private readonly List<string> micDialogueTriggers = [];
    private Queue<string> shuffledDialogueTriggers = [];
    private string hasIntroducedSelfKey = "";
    private string interactingWithPoint = "";
    private HashSet<Character> nearbyCharacters = [];
    private Mic? snappedMic;
    private InteractionPoint? currentInteractionPoint;

    /// <summary>Whether she has ever said who she is. It stays with the name that she had at first.</summary>
    public bool HasIntroducedSelf
    {
        get => Settings.GetFlag(hasIntroducedSelfKey);
        set
        {
            Settings.SetFlag(hasIntroducedSelfKey, value);
            Settings.Flush();
        }
    }

    /// <summary>Waves, hugs or cheers, as the two of them always do.</summary>
    public void InteractWithCharacter(Character otherCharacter)
    {
        RestartSecondaryAnimationSystem();
        if (animator is null) ReportNoAnimator();
        else if (charInteractionsMap?.GetTrigger(this, otherCharacter) is { } trigger) animator.SetTrigger(trigger);
    }

    /// <summary>Uses a swing, a sink, a piano.</summary>
    public void InteractWithObject(InteractionPoint point)
    {
        RestartSecondaryAnimationSystem();
        if (animator is not null)
        {
            interactingWithPoint = point.GetName();
            animator.SetTrigger(interactingWithPoint);
        }
        ForgetInteractionPoint();
        currentInteractionPoint = point;
        point.onDisabledEvent += OnInteractionPointDisabled;
    }

    /// <summary>Talks or sings: first who she is, later everything else that she knows before anything comes again.</summary>
    /// <param name="shouldSnapToMic">She steps up to it; one in her hand comes to her.</param>
    public void InteractWithMic(Mic mic, bool shouldSnapToMic)
    {
        StopSecondaryAnimationSystem();
        if (shouldSnapToMic) StepUpTo(mic);
        if (animator is null) return;
        if (!HasIntroducedSelf)
        {
            animator.SetTrigger(introductionDialogueTrigger);
            HasIntroducedSelf = true;
            return;
        }
        if (shuffledDialogueTriggers.Count == 0) ResetShuffledDialogueTriggers();
        if (shuffledDialogueTriggers.TryDequeue(out var trigger)) animator.SetTrigger(trigger);
    }

    private void StepUpTo(Mic mic)
    {
        mic.SnapCharacter(this);
        snappedMic = mic;
    }

    private void LearnToTalk()
    {
        hasIntroducedSelfKey = $"{introducedKeyPrefix}{GetName()}";
        micDialogueTriggers.AddRange(animator?.Parameters.Where(static name => name.Contains(MicDialogue, StringComparison.Ordinal)) ?? []);
        ResetShuffledDialogueTriggers();
    }

    private void ResetShuffledDialogueTriggers()
    {
        micDialogueTriggers.Shuffle();
        shuffledDialogueTriggers = new Queue<string>(micDialogueTriggers);
    }

    /// <summary>A microphone counts more than a thing to use, and that more than company.</summary>
    private void Interact()
    {
        if (MicList.FindNearbyMic(this) is { } mic)
        {
            InteractWithMic(mic, shouldSnapToMic: true);
            return;
        }
        if (InteractionPointsList.FindNearbyInteractionPoint(this) is { } point)
        {
            InteractWithObject(point);
            return;
        }
        nearbyCharacters = CharacterList.FindAllNearbyCharacters(this);
        var isFirst = true;
        foreach (var other in nearbyCharacters)
        {
            if (isFirst) InteractWithCharacter(other);
            other.InteractWithCharacter(this);
            isFirst = false;
        }
    }

    private void UnsnapFromMic()
    {
        StartSecondaryAnimationSystem();
        if (snappedMic is null) return;
        Its.SetSortingLayer(World.SelectedSortingLayer);
        snappedMic.Alive()?.UnsnapCharacter(this);
        snappedMic = null;
    }

    private void StopInteractingWithPoint()
    {
        if (CanPlaySecondaryAnimation) StartSecondaryAnimationSystem();
        else StopSecondaryAnimationSystem();
        if (interactingWithPoint.Length > 0 && sfxPlayer is not null)
        {
            sfxPlayer.Stop();
            interactingWithPoint = "";
        }
        ForgetInteractionPoint();
    }

    /// <summary>The swing was taken away from under her.</summary>
    private void OnInteractionPointDisabled()
    {
        if (currentInteractionPoint.Alive() is null) return;
        StopInteractingWithPoint();
        animator?.SetTrigger(resetTrigger);
        draggable?.Fall();
    }

    private void ForgetInteractionPoint()
    {
        currentInteractionPoint?.onDisabledEvent -= OnInteractionPointDisabled;
        currentInteractionPoint = null;
    }

    private void ReportNoAnimator() => Log.Error($"Character {GetName()} doesn't have an Animator");
}
