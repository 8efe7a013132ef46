using Engine.Objects;
using Game.App.Navigation;
using Game.Guided;

namespace Game.PlaceTutorials.Progress;

/// <summary>Leaves a place with tutorials. If there is a last dialogue, it comes first and then loads the next scene itself.</summary>
public sealed class TutorialEndSceneNavigator : Component
{
    [Setup] private TutorialHandler? endDialoguesManager;

    [Operation]
    public void Navigate()
    {
        if (endDialoguesManager.Alive() is null) EndDialoguesManager.FinishPicnic();
        NavigateWithoutCheck();
    }

    [Operation]
    public void NavigateWithoutCheck()
    {
        if (endDialoguesManager.Alive() is { } handler) handler.TriggerTutorial();
        else Get<SceneNavigator>()?.LoadNextScene();
    }
}
