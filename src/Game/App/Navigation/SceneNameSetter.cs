using Engine.Objects;

namespace Game.App.Navigation;

/// <summary>Sets the save name of an own scene before the object's <see cref="SceneNavigator"/> loads it.</summary>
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
    /// Sets the save name for a place, if it is an own house or a ready-made own scene.
    /// Otherwise the save file of the own scene that was open last would be loaded, or none.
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
