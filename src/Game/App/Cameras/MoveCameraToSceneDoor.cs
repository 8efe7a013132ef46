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
        var previousScene = SceneNavigator.lastLoadedScene;
        if (looksAtDoors && !string.IsNullOrWhiteSpace(previousScene) && previousScene != MAIN_SCENE && FindDoor(previousScene) is { } door)
            LookAt(door.Object.Position with { Z = Object.Position.Z }); // keeps the camera's depth
        // A link may lead through other scenes first. Its position applies only to the scene that it names.
        if (ProcessDeepLinkManager.Instance is { } links && links.SceneName == Scenes.Active.Name
            && links.GetCamerPosToSet() is var position && position != default)
        {
            Log.Info($"LOG: Setting Camera Position {position}");
            LookAt(position);
        }
        pan?.ClampCameraPosition();
    }

    private void LookAt(Vector3 position)
    {
        Object.Position = position;
        HasMoved = true;
    }

    /// <summary>
    /// Finds the navigator that leads to a scene. Those on screen interfaces and the one for links, which is kept across scenes,
    /// don't count, since they have no position in the world.
    /// </summary>
    private static SceneNavigator? FindDoor(string scene) =>
        Scenes.Active.All<SceneNavigator>().Find(door => door.nextScene == scene && door.FindAbove<Canvas>() is null or { InWorld: true });
}
