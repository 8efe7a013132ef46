using Engine.Objects;
using Engine.Storage;
using Game.App.Navigation;
using Game.App.Storing;

namespace Game.Map.Starting;

/// <summary>Makes the Play button lead to the place in which the player was last.</summary>
public sealed class MainMenuSceneNavigator : Component
{
    private SceneNavigator? sceneNavigator;

    protected override void OnCreated()
    {
        sceneNavigator = Get<SceneNavigator>();
        sceneNavigator?.OnGoingToNavigateSceneEvent += OnNavigating;
    }

    protected override void OnDestroyed() => StopListening();

    public static string GetLastVisitedScene() => Settings.GetText(StorageKeys.LAST_SCENE_KEY);

    private void OnNavigating()
    {
        var last = GetLastVisitedScene();
        if (Scenes.Exists(last)) sceneNavigator!.nextScene = last; // a later version of the game may not contain that place any more
        StopListening();
    }

    private void StopListening() => sceneNavigator?.OnGoingToNavigateSceneEvent -= OnNavigating;
}
