/*
 * Plays one dialogue as a tutorial and puts the interface back afterwards. Either Initialize
 * prepares the screen and calls StartDialogue, which subscribes to the dialogue's events and
 * starts it. From there it ends in one of two ways: EndConversation counts it as finished, with
 * analytics, EndTutorial and OnIntroductionFinishedEvent, while Cancel only cleans up. Both
 * unsubscribe first and, by default, go through RestoreInterface. Subclasses can replace the two
 * Initialize methods and OnConversationEnded.
 */
using Analytics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Game.App;
using Game.App.Cameras;
using Game.App.Screens;
using Game.App.Touch;
using Game.Guided.Talking;

namespace Game.Guided;

/// <summary>A tutorial that consists of a dialogue only.</summary>
public class IntroductionFTUE : Component, ITutorialFlow
{
    private const float Margin = 0.7f; // from the highlighted item to the right edge of the view; the speakers stand on the left

    [Setup] private TutorialManager.Tutorials tutorial;
    [Setup] private Dialogue introductionDialogueData = null!;
    [Setup] private TutorialUIManager? tutorialUIManager;
    [Setup] private SceneObject? optionalGameObject;
    [Setup] private SceneObject? optionalHighlight;
    [Setup] private Button? optionalButton;
    [Setup] private string CakeSticker = ""; // names of rewards for stars that may be in the place
    [Setup] private string TableSticker = "";
    [Setup] private string Bunting2Sticker = "";
    [Setup] private Spotlight? spotlight;
    [Setup] private CustomAnalyticsEvent? customAnalyticsEvent;
    [Setup] private SceneObject? optionalVisualHighlight;
    [Setup] private SceneObject? optionalVisualHighlightIpad;
    [Setup] private Button? forceDisableCloseButton;
    [Setup] private SceneObject? recipeUIButton;
    [Setup] private DialogueManager? dialogueManager; // by default the one on the same object

    /// <summary>Raised when any such tutorial has been completed.</summary>
    public static event Action? OnIntroductionFinishedEvent;

    private readonly HighlightedItems highlightedRewards = new();
    private bool isTalking;

    protected TutorialUIManager? UI => tutorialUIManager;

    protected override void OnCreated() => dialogueManager ??= Get<DialogueManager>();

    /// <summary>
    /// The dialogue events are static, so they would keep calling this component after it is gone.
    /// </summary>
    protected override void OnDestroyed() => UnsubscribeFromDialogue();

    [Operation]
    public virtual void Initialize()
    {
        tutorialUIManager?.InitializeTutorial();
        optionalGameObject.Show(true);
        optionalHighlight.Show(true);
        optionalGameObject?.Get<Button>().Alive()?.Interactable = false;
        optionalButton.Alive()?.Interactable = false;
        StartDialogue(null);
    }

    /// <param name="alternateButton">Continues the dialogue instead of a tap anywhere. The place's interface stays visible.</param>
    public virtual void Initialize(Button alternateButton)
    {
        (AspectRatioHandler.isIpadAspectRatio ? optionalVisualHighlightIpad : optionalVisualHighlight).Show(true);
        forceDisableCloseButton.Alive()?.Interactable = false;
        StartDialogue(alternateButton);
    }

    public void Cancel()
    {
        if (!isTalking) return;
        // Unsubscribes before the dialogue is cancelled, so that a finish event raised by that
        // can't reach EndConversation and count the tutorial as completed.
        UnsubscribeFromDialogue();
        dialogueManager.Alive()?.CancelDialogue();
        RestoreInterface();
        tutorialUIManager.Alive()?.HideTutorial();
    }

    /// <param name="button">The button that continues the dialogue instead of a tap anywhere.</param>
    protected void StartDialogue(Button? button)
    {
        // Drops the handlers of an earlier start, which would otherwise run twice. It also clears
        // isTalking, so the flag must be set after it.
        UnsubscribeFromDialogue();
        isTalking = true;
        if (tutorial == TutorialManager.Tutorials.Stars) DialogueManager.OnTriggerActionBetweenDialogueEvent += HighlightRewards;
        DialogueManager.OnFinishedConversationEvent += EndConversation;
        tutorialUIManager?.OnForceClosedEvent += Cancel;
        dialogueManager!.Inititialize(introductionDialogueData, button);
    }

    protected virtual void OnConversationEnded()
    {
        forceDisableCloseButton.Alive()?.Interactable = false;
        RestoreInterface();
        customAnalyticsEvent?.LogEvent();
        // CameraIntroductionNew keeps the tutorial interface open and only hides the recipe
        // button.
        if (tutorial == TutorialManager.Tutorials.CameraIntroductionNew) recipeUIButton.Show(false);
        else tutorialUIManager?.HideTutorial();
        // The gallery's screens lie over the world and enable input themselves.
        InputHandler.Instance?.EnableInputs = tutorial is not (
            TutorialManager.Tutorials.LikeOnlineGalleryScene or TutorialManager.Tutorials.CreateStudioUploadScene);
        Get<TutorialHandler>()?.EndTutorial(tutorial, CustomEventType.None);
        OnIntroductionFinishedEvent.Raise();
    }

    private void EndConversation()
    {
        // Done before OnConversationEnded, because a listener there may start the next dialogue on
        // this component, and unsubscribing later would remove its new handlers.
        UnsubscribeFromDialogue();
        OnConversationEnded();
    }

    private void UnsubscribeFromDialogue()
    {
        isTalking = false;
        DialogueManager.OnFinishedConversationEvent -= EndConversation;
        tutorialUIManager?.OnForceClosedEvent -= Cancel;
        DialogueManager.OnTriggerActionBetweenDialogueEvent -= HighlightRewards;
    }

    /// <summary>Highlights the rewards for stars while the dialogue mentions them.</summary>
    private void HighlightRewards()
    {
        // The event may come several times in one dialogue; the rewards are brought forward at the
        // first only.
        DialogueManager.OnTriggerActionBetweenDialogueEvent -= HighlightRewards;
        optionalGameObject.Show(false);
        var table = highlightedRewards.BringToFront(TableSticker);
        var cake = highlightedRewards.BringToFront(CakeSticker);
        highlightedRewards.BringToFront(Bunting2Sticker);
        if (table is not null) MoveCameraTo(table);
        // Any of the rewards can be missing. The spotlight prefers the cake and falls back to the
        // table; with neither it gets null, as it does in RestoreInterface.
        spotlight?.PointAt(cake ?? table, hasDarkPanels: false, hasHand: false, hasRing: false);
    }

    /// <summary>
    /// Handles the optional objects and buttons of both Initialize methods, whichever one ran.
    /// </summary>
    private void RestoreInterface()
    {
        if (highlightedRewards.Restore()) spotlight.Alive()?.PointAt(null, hasDarkPanels: false);
        optionalGameObject.Show(false);
        optionalGameObject?.Get<Button>().Alive()?.Interactable = true;
        optionalHighlight.Show(false);
        optionalButton.Alive()?.Interactable = true;
        optionalVisualHighlightIpad.Show(false);
        optionalVisualHighlight.Show(false);
    }

    private static void MoveCameraTo(SceneObject item)
    {
        if (Camera.Main is not { } camera || item.Get<Collider>() is not { } collider) return;
        // Puts the right edge of the view Margin beyond the item's right edge. With the item
        // ending at 5 and a view 10 wide, the camera goes to 5 + 0.7 - 5 = 0.7, and the view ends
        // at 5.7.
        camera.Get<MoveToPosition>()?.MoveTo(camera.Object.Position with { X = collider.Bounds.Max.X + Margin - camera.View.Size.X / 2 });
    }
}
