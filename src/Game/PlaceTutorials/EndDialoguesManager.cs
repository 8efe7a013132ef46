/*
 * Decides on Initialize whether a closing conversation is due. If it is, the dialogue starts and
 * OnConversationEnded saves it as completed; if not, Initialize goes straight to MoveAhead. Both
 * paths meet in MoveAhead, which records the picnic's completion and then either loads the next
 * scene or invokes the configured events. Progress lives in TutorialSerializer, so the outcome
 * depends on what was saved earlier.
 */
using Analytics;
using Engine.Objects;
using Game.App;
using Game.App.Navigation;
using Game.App.Storing;
using Game.Guided;

namespace Game.PlaceTutorials;

/// <summary>Shows the last dialogue in a place with several tutorials, unless it was shown before, and then loads the next scene.</summary>
public sealed class EndDialoguesManager : IntroductionFTUE
{
    private static readonly TutorialManager.Tutorials[] PicnicTutorials =
        [TutorialManager.Tutorials.Apple, TutorialManager.Tutorials.Ball, TutorialManager.Tutorials.Sun, TutorialManager.Tutorials.Outline];

    [Setup] private SceneNavigator? sceneNavigator;
    [Setup] private TutorialManager.Tutorials finalDialogueTutorial;
    [Setup] private CustomAnalyticsEvent? endAnalyticsEvent;
    [Setup] private bool skipTutorialCompletedChecks;
    [Setup] private bool navigateSceneOnFinished = true;
    [Setup] private InteractionList onFinishedEvents = new();
    [Setup] private SceneObject? timerToDisable;

    /// <summary>
    /// Read only when MoveAhead runs, so a change counts until then.
    /// </summary>
    public bool NavigateSceneOnFinished { get => navigateSceneOnFinished; set => navigateSceneOnFinished = value; }

    /// <summary>Whether all four tutorials of the picnic are completed.</summary>
    private static bool ArePicnicTutorialsFinished =>
        Array.TrueForAll(PicnicTutorials, static tutorial => TutorialSerializer.HasFinishedTutorial(tutorial));

    public override void Initialize()
    {
        timerToDisable.Show(false);
        // With the checks on, three of four picnic tutorials completed means no dialogue, yet the
        // player still moves ahead. A dialogue that is already saved is skipped even with the
        // checks off.
        if ((!skipTutorialCompletedChecks && !ArePicnicTutorialsFinished) || TutorialSerializer.HasFinishedTutorial(finalDialogueTutorial))
        {
            MoveAhead();
            return;
        }
        UI?.InitializeTutorial();
        StartDialogue(null);
    }

    /// <summary>Completes the picnic if its four tutorials are completed. Call it when the player leaves.</summary>
    public static void FinishPicnic()
    {
        if (!ArePicnicTutorialsFinished) return;
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.PicnicExit);
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.PicnicScene);
    }

    protected override void OnConversationEnded()
    {
        UI?.HideTutorial();
        TutorialSerializer.SaveTutorialCompleted(finalDialogueTutorial);
        MoveAhead();
        Get<TutorialHandler>()?.EndTutorial(finalDialogueTutorial, CustomEventType.None);
    }

    private void MoveAhead()
    {
        if (!skipTutorialCompletedChecks)
        {
            // Tested before FinishPicnic saves PicnicExit. The event is therefore logged only if
            // PicnicExit was saved beforehand, by an earlier FinishPicnic or as
            // finalDialogueTutorial, and not when this call is the first to save it.
            if (TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.PicnicExit)) endAnalyticsEvent?.LogEvent();
            FinishPicnic();
        }
        if (navigateSceneOnFinished) sceneNavigator?.LoadNextScene();
        else onFinishedEvents.InvokeAll();
    }
}
