using Engine.Objects;
using Game.App.Storing;
using Game.Behaviours.Reactions;
using Game.Guided;

namespace Game.UserScenes;

// Whoever gives a scene away for the first time hears what that means.
public sealed partial class DIYScenesMenu
{
    private bool shouldShowUploadTutotial;

    /// <summary>The conversation about it. It lies outside this page.</summary>
    public IntroductionFTUE? uploadSceneTutorial { get; set; }

    /// <summary>The next question whether a scene is to be given away is explained, if it never was.</summary>
    [Operation]
    public void ShowUploadTutorialOnce() => shouldShowUploadTutotial = !TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.CreateStudioUploadScene);

    [Operation]
    public void OnUploadConfirmOverlayShown()
    {
        if (!shouldShowUploadTutotial || uploadSceneTutorial.Alive() is not { } lesson) return;
        shouldShowUploadTutotial = false;
        TutorialHandler.OnTutorialEndedEvent -= FinishUploadTutorial;
        TutorialHandler.OnTutorialEndedEvent += FinishUploadTutorial;
        lesson.Initialize();
    }

    private void FinishUploadTutorial(TutorialManager.Tutorials tutorial, CustomEventType customEventType)
    {
        TutorialHandler.OnTutorialEndedEvent -= FinishUploadTutorial;
        TutorialSerializer.SaveTutorialCompleted(tutorial);
    }
}
