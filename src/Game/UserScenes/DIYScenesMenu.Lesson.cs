using Engine.Objects;
using Game.App.Storing;
using Game.Guided;

namespace Game.UserScenes;

// Whoever gives a scene away for the first time hears what that means.
public sealed partial class DIYScenesMenu
{
    private const float MomentToLook = 0.3f; // whoever has pointed at the button is done by then, too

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
        StartRoutine(Explain(lesson));
    }

    private IEnumerator<Wait> Explain(IntroductionFTUE lesson)
    {
        yield return Wait.Seconds(MomentToLook);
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
