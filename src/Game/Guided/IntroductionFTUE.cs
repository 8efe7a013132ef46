using Analytics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Screens;
using Game.App.Touch;
using Game.Guided.Talking;

namespace Game.Guided;

/// <summary>A tutorial that is nothing but a conversation.</summary>
public class IntroductionFTUE : Component, ITutorialFlow
{
    private const int InFront = 55;

    [Setup] private TutorialManager.Tutorials tutorial;
    [Setup] private Dialogue introductionDialogueData = null!;
    [Setup] private TutorialUIManager? tutorialUIManager;
    [Setup] private SceneObject? optionalGameObject;
    [Setup] private SceneObject? optionalHighlight;
    [Setup] private Button? optionalButton;
    [Setup] private Sprite? CakeSticker;
    [Setup] private Sprite? TableSticker;
    [Setup] private Sprite? Bunting2Sticker;
    [Setup] private CustomAnalyticsEvent? customAnalyticsEvent;
    [Setup] private SceneObject? optionalVisualHighlight;
    [Setup] private SceneObject? optionalVisualHighlightIpad;
    [Setup] private Button? forceDisableCloseButton;
    [Setup] private SceneObject? recipeUIButton;
    [Setup] private DialogueManager? dialogueManager; // the one beside it, if content names no other

    /// <summary>One such conversation was heard to its end.</summary>
    public static event Action? OnIntroductionFinishedEvent;

    private bool isTalking;

    protected TutorialUIManager? UI => tutorialUIManager;

    protected override void OnCreated() => dialogueManager ??= Get<DialogueManager>();

    protected override void OnDestroyed() => StopListening();

    [Operation]
    public virtual void Initialize()
    {
        tutorialUIManager?.InitializeTutorial();
        optionalGameObject.Show(true);
        optionalHighlight.Show(true);
        optionalGameObject?.Get<Button>().Alive()?.Interactable = false;
        optionalButton.Alive()?.Interactable = false;
        Talk(null);
    }

    /// <param name="alternateButton">Leads on in place of a tap anywhere; the place stays as it is.</param>
    public virtual void Initialize(Button alternateButton)
    {
        (AspectRatioHandler.isIpadAspectRatio ? optionalVisualHighlightIpad : optionalVisualHighlight).Show(true);
        forceDisableCloseButton.Alive()?.Interactable = false;
        Talk(alternateButton);
    }

    public void Cancel()
    {
        if (!isTalking) return;
        StopListening();
        dialogueManager.Alive()?.CancelDialogue();
        TidyUp();
        tutorialUIManager.Alive()?.HideTutorial();
    }

    /// <param name="button">Leads on in place of a tap anywhere.</param>
    protected void Talk(Button? button)
    {
        StopListening();
        isTalking = true;
        if (tutorial == TutorialManager.Tutorials.Stars) DialogueManager.OnTriggerActionBetweenDialogueEvent += ShowOptionalButtons;
        DialogueManager.OnFinishedConversationEvent += EndConversation;
        tutorialUIManager?.OnForceClosedEvent += Cancel;
        dialogueManager!.Inititialize(introductionDialogueData, button);
    }

    protected virtual void OnConversationEnded()
    {
        forceDisableCloseButton.Alive()?.Interactable = false;
        TidyUp();
        customAnalyticsEvent?.LogEvent();
        if (tutorial == TutorialManager.Tutorials.CameraIntroductionNew) recipeUIButton.Show(false);
        else tutorialUIManager?.HideTutorial();
        // The gallery's own screens lie over the world, and open it themselves.
        if (InputHandler.Instance is { } input) input.EnableInputs = tutorial is not (TutorialManager.Tutorials.LikeOnlineGalleryScene or TutorialManager.Tutorials.CreateStudioUploadScene);
        Get<TutorialHandler>()?.EndTutorial(tutorial, CustomEventType.None);
        OnIntroductionFinishedEvent.Raise();
    }

    private void EndConversation()
    {
        StopListening();
        OnConversationEnded();
    }

    private void StopListening()
    {
        isTalking = false;
        DialogueManager.OnFinishedConversationEvent -= EndConversation;
        tutorialUIManager?.OnForceClosedEvent -= Cancel;
        DialogueManager.OnTriggerActionBetweenDialogueEvent -= ShowOptionalButtons;
    }

    /// <summary>The guides speak of stickers: these come before the shade.</summary>
    private void ShowOptionalButtons()
    {
        DialogueManager.OnTriggerActionBetweenDialogueEvent -= ShowOptionalButtons;
        optionalGameObject.Show(false);
        Put(CakeSticker, null, InFront);
        Put(TableSticker, "Foreground", InFront);
        Put(Bunting2Sticker, "Foreground", InFront);
    }

    private void TidyUp()
    {
        if (tutorial == TutorialManager.Tutorials.Stars)
        {
            Put(CakeSticker, null, 0);
            Put(TableSticker, "Generators", 0);
            Put(Bunting2Sticker, "StaticBackground", 0);
        }
        optionalGameObject.Show(false);
        optionalGameObject?.Get<Button>().Alive()?.Interactable = true;
        optionalHighlight.Show(false);
        optionalButton.Alive()?.Interactable = true;
        optionalVisualHighlightIpad.Show(false);
        optionalVisualHighlight.Show(false);
    }

    private static void Put(Sprite? sticker, string? layer, int order)
    {
        if (sticker.Alive() is not { } there) return;
        there.Order = order;
        if (layer is not null) there.Layer = layer;
    }
}
