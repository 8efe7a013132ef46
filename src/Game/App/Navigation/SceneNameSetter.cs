using Engine.Objects;

namespace Game.App.Navigation;

/// <summary>Sets the save name of a ready-made scene before the object's <see cref="SceneNavigator"/> loads it.</summary>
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

    /// <summary>
    /// Sets the save name for a place, if it is one of the player's houses or ready-made. Call it before such a place is loaded,
    /// since the save file of another scene would be used otherwise, or none.
    /// </summary>
    public static void SetSaveName(PlaceName place)
    {
        if (place.IsOwnHouse) OwnScene.SetSaveName(place.HouseName, isHouse: true);
        else if (place.ReadyMadeName is { Length: > 0 } readyMade) OwnScene.SetSaveName(readyMade, isHouse: false);
    }

    public void SetCurrentSceneName()
    {
        OwnScene.SetSaveName(sceneName, isHouse: false);
        StopListening();
    }

    private void StopListening() => sceneNavigator?.OnGoingToNavigateSceneEvent -= SetCurrentSceneName;
}
