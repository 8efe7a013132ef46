using Engine;
using Engine.Objects;
using Engine.Storage;
using Game.App;
using Game.Characters.Meeting;
using Game.WorldModel;

namespace Game.Characters;

// Actions of a character that has been put down: it uses an object nearby, or greets other characters.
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

    /// <summary>Whether the character has ever introduced itself. This is stored under the first name that the character had.</summary>
    public bool HasIntroducedSelf
    {
        get => Settings.GetFlag(hasIntroducedSelfKey);
        set
        {
            Settings.SetFlag(hasIntroducedSelfKey, value);
            Settings.Flush();
        }
    }

    /// <summary>Plays the greeting that the table of greetings contains for these two characters.</summary>
    public void InteractWithCharacter(Character otherCharacter)
    {
        RestartSecondaryAnimationSystem();
        if (animator is null) ReportNoAnimator();
        else if (charInteractionsMap?.GetTrigger(this, otherCharacter) is { } trigger) animator.SetTrigger(trigger);
    }

    /// <summary>Uses an object such as a swing, a sink or a piano.</summary>
    public void InteractWithObject(InteractionPoint point)
    {
        RestartSecondaryAnimationSystem();
        if (animator is not null)
        {
            interactingWithPoint = point.GetName();
            animator.SetTrigger(interactingWithPoint);
        }
        ClearInteractionPoint();
        currentInteractionPoint = point;
        point.onDisabledEvent += OnInteractionPointDisabled;
    }

    /// <summary>Talks or sings. The first time, the character introduces itself. Later, no text repeats before all were said.</summary>
    /// <param name="shouldSnapToMic">Whether the character steps up to the microphone. False if it has the microphone in its hand.</param>
    public void InteractWithMic(Mic mic, bool shouldSnapToMic)
    {
        StopSecondaryAnimationSystem();
        if (shouldSnapToMic) MoveToMic(mic);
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

    private void MoveToMic(Mic mic)
    {
        mic.SnapCharacter(this);
        snappedMic = mic;
    }

    private void CollectDialogueTriggers()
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

    /// <summary>
    /// Uses the nearest microphone. Without one nearby, uses another object.
    /// Without that, greets one of the characters nearby, and is greeted by all of them.
    /// </summary>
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
        if (nearbyCharacters.Count > 0) InteractWithCharacter(nearbyCharacters.First());
        foreach (var other in nearbyCharacters) other.InteractWithCharacter(this);
    }

    private void UnsnapFromMic()
    {
        StartSecondaryAnimationSystem();
        if (snappedMic is null) return;
        Base.SetSortingLayer(World.SelectedSortingLayer);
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
        ClearInteractionPoint();
    }

    /// <summary>Lets the character fall when the object that it is using, such as a swing, is taken away.</summary>
    private void OnInteractionPointDisabled()
    {
        if (currentInteractionPoint.Alive() is null) return;
        StopInteractingWithPoint();
        animator?.SetTrigger(resetTrigger);
        draggable?.Fall();
    }

    private void ClearInteractionPoint()
    {
        currentInteractionPoint?.onDisabledEvent -= OnInteractionPointDisabled;
        currentInteractionPoint = null;
    }

    private void ReportNoAnimator() => Log.Error($"Character {GetName()} doesn't have an Animator");
}
