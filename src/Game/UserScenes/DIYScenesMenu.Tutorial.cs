using Engine.Objects;
using Game.App.Storing;
using Game.Guided;

namespace Game.UserScenes;

// Explains uploads to players who upload a scene for the first time.
public sealed partial class DIYScenesMenu
{
    private const float ExplanationDelay = 0.3f; // long enough for the tutorial that points at the upload button to end

    private bool shouldShowUploadTutotial;

    /// <summary>The conversation that explains uploads. It is outside this menu.</summary>
    public IntroductionFTUE? uploadSceneTutorial { get; set; }

    /// <summary>Explains uploads when the player is next asked about one, unless they were explained before.</summary>
    [Operation]
    public void ShowUploadTutorialOnce() =>
        shouldShowUploadTutotial = !TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.CreateStudioUploadScene);

    [Operation]
    public void OnUploadConfirmOverlayShown()
    {
        if (!shouldShowUploadTutotial || uploadSceneTutorial.Alive() is not { } introduction) return;
        shouldShowUploadTutotial = false;
        StartRoutine(Explain(introduction));
    }

    private IEnumerator<Wait> Explain(IntroductionFTUE introduction)
    {
        yield return Wait.Seconds(ExplanationDelay);
        TutorialHandler.OnTutorialEndedEvent -= FinishUploadTutorial;
        TutorialHandler.OnTutorialEndedEvent += FinishUploadTutorial;
        introduction.Initialize();
    }

    private void FinishUploadTutorial(TutorialManager.Tutorials tutorial, CustomEventType customEventType)
    {
        TutorialHandler.OnTutorialEndedEvent -= FinishUploadTutorial;
        TutorialSerializer.SaveTutorialCompleted(tutorial);
    }
}
