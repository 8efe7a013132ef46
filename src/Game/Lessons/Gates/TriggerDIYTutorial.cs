using Engine.Objects;
using Game.App.Navigation;
using Game.App.Storing;
using Game.Guided;

namespace Game.Lessons.Gates;

/// <summary>Leads to where one plays and builds. Whoever goes there needs no hint how to begin.</summary>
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
