using Engine.Objects;
using Game.UserScenes;

namespace Game.App.Navigation;

/// <summary>Says which of the player's own scenes is about to open.</summary>
public sealed class SceneNameSetter : Component
{
    [Setup] private string sceneName = "";

    private SceneNavigator? sceneNavigator;

    protected override void OnCreated()
    {
        sceneNavigator = Get<SceneNavigator>();
        if (sceneNavigator is not null) sceneNavigator.OnGoingToNavigateSceneEvent += SetCurrentSceneName;
    }

    protected override void OnDestroyed() => StopListening();

    public void SetCurrentSceneName()
    {
        DIYSceneCoordinator.SetCurrentDIYSceneName(sceneName, false);
        StopListening();
    }

    private void StopListening()
    {
        if (sceneNavigator is not null) sceneNavigator.OnGoingToNavigateSceneEvent -= SetCurrentSceneName;
    }
}
