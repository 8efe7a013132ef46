using Engine.Objects;

namespace Game.App.Navigation;

/// <summary>Says which of the player's own scenes is about to open.</summary>
public sealed class SceneNameSetter : Component
{
    [Setup] private string sceneName = "";

    private SceneNavigator? sceneNavigator;

    protected override void OnCreated()
    {
        sceneNavigator = Get<SceneNavigator>();
        sceneNavigator?.OnGoingToNavigateSceneEvent += SetCurrentSceneName;
    }

    protected override void OnDestroyed() => StopListening();

    /// <summary>The same for whoever leads to any place. Without its name the place would open as on the first day, or as the one that was played in last.</summary>
    public static void Announce(PlaceName place)
    {
        if (place.IsOwnHouse) OwnScene.Announce(place.OfHouse, isHouse: true);
        else if (place.OfReadyMade is { Length: > 0 } readyMade) OwnScene.Announce(readyMade, isHouse: false);
    }

    public void SetCurrentSceneName()
    {
        OwnScene.Announce(sceneName, isHouse: false);
        StopListening();
    }

    private void StopListening() => sceneNavigator?.OnGoingToNavigateSceneEvent -= SetCurrentSceneName;
}
