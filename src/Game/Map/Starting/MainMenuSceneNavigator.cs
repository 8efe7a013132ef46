using Engine.Objects;
using Engine.Storage;
using Game.App.Navigation;
using Game.App.Storing;

namespace Game.Map.Starting;

/// <summary>Lets Play lead back to the room that the player was in last.</summary>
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
        // A room that has been taken out of the game must not block the way into it.
        if (GetLastVisitedScene() is var last && Scenes.Exists(last)) sceneNavigator!.nextScene = last;
        StopListening();
    }

    private void StopListening() => sceneNavigator?.OnGoingToNavigateSceneEvent -= OnNavigating;
}
