using Engine.Objects;
using Game.App.Navigation;
using Game.App.Storing;

namespace Game.Guided.Gates;

/// <summary>Leads to the place where one learns to build.</summary>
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
