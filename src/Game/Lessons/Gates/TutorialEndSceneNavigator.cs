using Engine.Objects;
using Game.App.Navigation;
using Game.Guided;

namespace Game.Lessons.Gates;

/// <summary>The way out of a place that teaches. If there is something left to say, it is said first, and leads on itself.</summary>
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
        if (endDialoguesManager.Alive() is { } lastWords) lastWords.TriggerTutorial();
        else Get<SceneNavigator>()?.LoadNextScene();
    }
}
