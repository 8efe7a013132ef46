/*
 * Plays one dialogue at a time, handing each line to the character assigned to its speaker.
 * Inititialize subscribes MoveAhead to a button and shows the first line; each click then leads to
 * Show, or to Finish after the last line. The state hangs on currentDialogue, which is set by
 * Inititialize and cleared by Finish or Hide. OnCreated has to run first, since it fills the map
 * in which Show looks up speakers.
 */
using Engine.Animation;
using Engine.Interface;
using Engine.Objects;
using Game.App.Audio;

namespace Game.Guided.Talking;

/// <summary>Shows dialogues. Each tap shows the next line, and the tap after the last line ends the dialogue.</summary>
public sealed class DialogueManager : Component
{
    public const string IDLE_ANIM_TRIGGER = "Idle";

    [Setup] private List<CharacterData> characterDataList = [];
    [Setup] private SceneObject tutorialBackground = null!;
    [Setup] private Button moveAheadButton = null!;
    [Setup] private Button continueButton = null!;
    [Setup] private SceneObject? optionalGameObject;
    [Setup] private Button? buttonToAnimate;

    private readonly Dictionary<Dialogue.Speaker, SpeakingCharacter> characterDataMap = [];
    private Dialogue? currentDialogue;
    private int nextLine;
    private SpeakingCharacter? currentCharacter;
    private SFXPlayer? currentActiveSFXPlayer;
    private Button? optionalButton;
    private bool showedIntroduction;

    /// <summary>Raised when a line is shown that triggers an action.</summary>
    public static event Action? OnTriggerActionBetweenDialogueEvent;

    /// <summary>Raised when any dialogue has ended, unless it was cancelled.</summary>
    public static event Action? OnFinishedConversationEvent;

    public bool IsTalking => currentDialogue is not null;

    public bool IsSaying(Dialogue dialogue) => currentDialogue == dialogue;

    protected override void OnCreated()
    {
        // If two entries name the same speaker, the later one wins. Without an SFXPlayer on the
        // character's object, its lines appear without sound.
        foreach (var data in characterDataList)
        {
            data.speakingCharacter.sfxPlayer = data.speakingCharacter.character.Get<SFXPlayer>();
            characterDataMap[data.speaker] = data.speakingCharacter;
        }
    }

    protected override void OnDestroyed() => UnsubscribeFromButtons();

    /// <param name="button">The button that continues the dialogue instead of a tap anywhere.</param>
    /// <param name="coversScreen">Whether to darken the screen and block everything else.</param>
    /// <param name="hasSpotlight">Whether a <see cref="Spotlight"/> darkens the screen instead.</param>
    public void Inititialize(Dialogue dialogue, Button? button = null, bool coversScreen = true, bool hasSpotlight = false)
    {
        UnsubscribeFromButtons(); // the previous dialogue may have used another button
        optionalButton = button;
        (button ?? moveAheadButton).OnClick += MoveAhead;
        // A given button replaces both built-in ones. Without it the continue button appears, and
        // moveAheadButton too if the screen is covered.
        moveAheadButton.Object.Active = button is null && coversScreen;
        continueButton.Object.Active = button is null;
        tutorialBackground.Active = coversScreen && !hasSpotlight;
        // Set before the reset below, which reads the lines to decide which characters appear.
        currentDialogue = dialogue;
        nextLine = 0;
        ResetDialogueDeliverySetup(isHidden: false);
        optionalGameObject.Alive()?.Active = true;
        HighlightButton();
        MoveAhead();
    }

    [Operation]
    public void MoveAhead()
    {
        currentActiveSFXPlayer.Alive()?.Stop();
        if (nextLine < currentDialogue?.DialogueData.Count) Show(currentDialogue.DialogueData[nextLine++]);
        else Finish();
    }

    /// <summary>Ends the dialogue without raising <see cref="OnFinishedConversationEvent"/>.</summary>
    [Operation]
    public void CancelDialogue()
    {
        currentActiveSFXPlayer.Alive()?.Stop();
        // Unlike Finish, this leaves optionalGameObject in place.
        Hide();
    }

    private void Show(Dialogue.Data line)
    {
        ResetDialogueDeliverySetup(isHidden: false);
        // Throws if characterDataList has no entry for the speaker.
        var speaker = characterDataMap[line.speaker];
        // A speaker with several lines in a row goes from pose to pose without returning to idle.
        if (currentCharacter != speaker) currentCharacter?.characterAnimator?.SetTrigger(IDLE_ANIM_TRIGGER);
        speaker.Say(line);
        if (line.dialogueVOClip is not null)
        {
            // Kept so that the next MoveAhead or CancelDialogue can stop a recording that is still
            // playing.
            currentActiveSFXPlayer = speaker.sfxPlayer;
            currentActiveSFXPlayer?.PlaySFX(line.dialogueVOClip);
        }
        speaker.characterAnimator?.SetTrigger(line.pose.ToString());
        if (line.shouldTriggerAction) OnTriggerActionBetweenDialogueEvent.Raise();
        currentCharacter = speaker;
    }

    private void Finish()
    {
        // Cleared before the event, so that IsTalking is true below only if a handler has called
        // Inititialize. Hiding would then close the new dialogue.
        currentDialogue = null;
        OnFinishedConversationEvent.Raise();
        if (IsTalking) return; // a handler has started another dialogue
        Hide();
        optionalGameObject.Alive()?.Destroy();
    }

    private void Hide()
    {
        currentDialogue = null;
        ResetDialogueDeliverySetup(isHidden: true);
        tutorialBackground.Active = false;
        moveAheadButton.Object.Active = continueButton.Object.Active = false;
        UnsubscribeFromButtons();
    }

    /// <summary>
    /// Covers both buttons, as either may be subscribed; removing a handler that isn't there does
    /// nothing. OnDestroyed also comes here, when the buttons may be gone already.
    /// </summary>
    private void UnsubscribeFromButtons()
    {
        moveAheadButton.Alive()?.OnClick -= MoveAhead;
        optionalButton.Alive()?.OnClick -= MoveAhead;
        optionalButton = null;
    }

    /// <summary>Shows the characters that take part in the dialogue, or hides all, and hides all speech bubbles.</summary>
    private void ResetDialogueDeliverySetup(bool isHidden)
    {
        foreach (var (speakerName, speaker) in characterDataMap)
        {
            // Whoever speaks anywhere in the dialogue is visible from its first line. When hiding,
            // isHidden is checked first, so the cleared currentDialogue isn't read.
            speaker.character.Active = !isHidden && currentDialogue!.DialogueData.Any(line => line.speaker == speakerName);
            speaker.HideBubbles();
        }
    }

    /// <summary>
    /// Takes effect once per manager. The flag is set only after a living button was found, so a
    /// dialogue without one doesn't use up the hint.
    /// </summary>
    private void HighlightButton()
    {
        if (showedIntroduction || buttonToAnimate.Alive() is not { } button) return;
        showedIntroduction = true;
        button.Object.StartHint();
        button.Interactable = false;
    }

    /// <summary>Assigns a character to a speaker.</summary>
    public sealed class CharacterData
    {
        [Setup] public Dialogue.Speaker speaker { get; private set; }
        [Setup] public SpeakingCharacter speakingCharacter { get; private set; } = null!;
    }

    /// <summary>A character with its speech and thought bubbles.</summary>
    public sealed class SpeakingCharacter
    {
        [Setup] public SceneObject character { get; private set; } = null!;
        [Setup] public SceneObject dialogueBox { get; private set; } = null!;
        [Setup] public Label dialogueText { get; private set; } = null!;
        [Setup] public SceneObject? thoughtBubbleDialogueBox { get; private set; }
        [Setup] public Label? thoughtBubbleBox { get; private set; }
        [Setup] public Animator? characterAnimator { get; private set; }

        public SFXPlayer? sfxPlayer { get; internal set; }

        /// <summary>
        /// A thought appears in the speech bubble if the character has no thought bubble. Where
        /// thoughtBubbleDialogueBox is assigned, thoughtBubbleBox has to be too.
        /// </summary>
        internal void Say(Dialogue.Data line)
        {
            var isThought = line.dialogueBoxType == Dialogue.DialogueBoxType.thought && thoughtBubbleDialogueBox is not null;
            (isThought ? thoughtBubbleDialogueBox! : dialogueBox).Active = true;
            (isThought ? thoughtBubbleBox! : dialogueText).Text = line.dialogue;
        }

        internal void HideBubbles()
        {
            dialogueBox.Active = false;
            thoughtBubbleDialogueBox?.Active = false;
        }
    }
}
