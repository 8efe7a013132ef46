/*
 * Runs the closing dialogue of a place and then offers the reward and the way onward. Initialize
 * hides the popup and the edit object and starts the dialogue; its end leads to
 * TriggerSceneChange, which records the tutorial as ended and opens the popup and the button.
 * MoveAhead then loads the next scene. Cancel undoes Initialize, but only while the dialogue is
 * running.
 */
using Analytics;
using Engine.Objects;
using Game.App;
using Game.App.Navigation;
using Game.App.Storing;
using Game.Guided.Talking;
using Game.Kitchen.Rewards;

namespace Game.Guided;

/// <summary>Concludes a place with tutorials: a dialogue, the reward for a complete collection, and a button that leads on.</summary>
public sealed class EndTutorial : Component, ITutorialFlow
{
    [Setup] private TutorialManager.Tutorials tutorial;
    [Setup] private Dialogue introductionDialogueData = null!;
    [Setup] private TutorialUIManager tutorialUIManager = null!;
    [Setup] private SceneNavigator sceneNavigator = null!;
    [Setup] private bool ifShouldMoveAhead = true;
    [Setup] private SceneNameSetter? sceneNameSetter;
    [Setup] private SceneObject? moveAheadButton;
    [Setup] private CollectionRewardPopup? collectionCompletedPopup;
    [Setup] private CustomAnalyticsEvent? analyticsEvent;
    [Setup] private SceneObject? diyEditSceneToDisable;
    [Setup] private SceneObject? cameraButton;
    [Setup] private DialogueManager? dialogueManager; // by default the one on the same object

    private bool isTalking;

    protected override void OnCreated() => dialogueManager ??= Get<DialogueManager>();

    protected override void OnDestroyed()
    {
        // The conversation event is static, so without this it would still call the destroyed
        // component.
        DialogueManager.OnFinishedConversationEvent -= TriggerSceneChange;
        collectionCompletedPopup?.onRewardCollectedEvent -= OnRewardCollection;
    }

    [Operation]
    public void Initialize()
    {
        collectionCompletedPopup?.Object.Show(false);
        diyEditSceneToDisable.Show(false);
        tutorialUIManager.InitializeTutorial();
        // Removing the handler first keeps a single subscription when Initialize runs twice, so
        // the end of the dialogue is handled once.
        DialogueManager.OnFinishedConversationEvent -= TriggerSceneChange;
        DialogueManager.OnFinishedConversationEvent += TriggerSceneChange;
        isTalking = true;
        dialogueManager!.Inititialize(introductionDialogueData);
    }

    [Operation]
    public void MoveAhead()
    {
        if (!ifShouldMoveAhead) return;
        sceneNavigator.LoadNextScene();
        sceneNameSetter?.SetCurrentSceneName();
    }

    public void Cancel()
    {
        // Once the dialogue has ended, cancelling changes nothing, so the popup and button stay as
        // TriggerSceneChange left them.
        if (!isTalking) return;
        isTalking = false;
        // Comes before CancelDialogue, so that a cancelled conversation can't count as a finished
        // one.
        DialogueManager.OnFinishedConversationEvent -= TriggerSceneChange;
        dialogueManager.Alive()?.CancelDialogue();
        tutorialUIManager.HideTutorial();
        collectionCompletedPopup?.Object.Show(true);
        diyEditSceneToDisable.Show(true);
    }

    private void TriggerSceneChange()
    {
        isTalking = false;
        tutorialUIManager.HideTutorial();
        DialogueManager.OnFinishedConversationEvent -= TriggerSceneChange;
        Get<TutorialHandler>()?.EndTutorial(tutorial, CustomEventType.None);
        cameraButton.Show(true);
        if (collectionCompletedPopup.Alive() is { } popup)
        {
            popup.Object.Active = true;
            // Subscribed before the popup is triggered, so that a reward collected during that
            // call is noticed too.
            popup.onRewardCollectedEvent += OnRewardCollection;
            popup.TriggerFromTutorial();
        }
        if (ifShouldMoveAhead) moveAheadButton.Show(true);
    }

    private void OnRewardCollection()
    {
        collectionCompletedPopup!.onRewardCollectedEvent -= OnRewardCollection;
        // The condition is about PicnicExit, not this component's own tutorial: once PicnicExit is
        // finished, collecting the reward logs nothing.
        if (!TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.PicnicExit)) analyticsEvent?.LogEvent();
        tutorialUIManager.HideTutorial();
    }
}
