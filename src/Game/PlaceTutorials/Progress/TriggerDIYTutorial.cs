using Engine.Objects;
using Game.App.Navigation;
using Game.App.Storing;
using Game.Guided;

namespace Game.PlaceTutorials.Progress;

/// <summary>Loads the next scene, and saves that the player doesn't need the hint on the start screen any more.</summary>
public sealed class TriggerDIYTutorial : Component
{
    [Setup] private SceneNavigator sceneNavigator = null!;

    [Operation]
    public void StartTutorial()
    {
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.FirstPlay);
        sceneNavigator.LoadNextScene();
    }
}
