using System.Numerics;
using Engine;
using Engine.Interface;
using Engine.Objects;
using Game.App.Navigation;

namespace Game.App.Cameras;

/// <summary>Moves the camera to the position given by a link, or to the map button of the place that the player has just left.</summary>
public sealed class MoveCameraToSceneDoor : Component
{
    private const string MAIN_SCENE = "Main";

    [Setup] private bool moveOnAwake;
    [Setup] private bool looksAtDoors = true;
    [Setup] private Pan? pan;

    /// <summary>Whether the camera was moved. Otherwise it is where the scene has put it.</summary>
    public bool HasMoved { get; private set; }

    protected override void OnCreated()
    {
        if (moveOnAwake) Move();
    }

    [Operation]
    public void Move()
    {
        if (looksAtDoors && SceneNavigator.lastLoadedScene is var left && !string.IsNullOrWhiteSpace(left) && left != MAIN_SCENE
            && FindDoor(left) is { } door)
            LookAt(door.Object.Position with { Z = Object.Position.Z }); // keeps the camera's depth
        // A link may lead through other scenes first; its position applies only to its own.
        if (ProcessDeepLinkManager.Instance is { } links && links.SceneName == Scenes.Active.Name && links.GetCamerPosToSet() is var place
            && place != default)
        {
            Log.Info($"LOG: Setting Camera Position {place}");
            LookAt(place);
        }
        pan?.ClampCameraPosition();
    }

    private void LookAt(Vector3 place)
    {
        Object.Position = place;
        HasMoved = true;
    }

    /// <summary>
    /// Finds the navigator that leads to a scene. Those on screen interfaces don't count, since they have no position in the world.
    /// </summary>
    private static SceneNavigator? FindDoor(string scene) =>
        Scenes.All<SceneNavigator>().Find(door => door.nextScene == scene && door.FindAbove<Canvas>() is null or { InWorld: true });
}
