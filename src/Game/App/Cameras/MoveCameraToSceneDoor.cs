using System.Numerics;
using Engine;
using Engine.Interface;
using Engine.Objects;
using Game.App.Navigation;

namespace Game.App.Cameras;

/// <summary>Looks at what a link points to; on the map otherwise at the door of the place that the player has just left.</summary>
public sealed class MoveCameraToSceneDoor : Component
{
    private const string MAIN_SCENE = "Main";

    [Setup] private bool moveOnAwake;
    [Setup] private bool looksAtDoors = true;
    [Setup] private Pan? pan;

    /// <summary>There was something to look at; otherwise the camera stands where the scene has it.</summary>
    public bool HasMoved { get; private set; }

    protected override void OnCreated()
    {
        if (moveOnAwake) Move();
    }

    [Operation]
    public void Move()
    {
        if (looksAtDoors && SceneNavigator.lastLoadedScene is var left && !string.IsNullOrWhiteSpace(left) && left != MAIN_SCENE && FindDoor(left) is { } door)
            LookAt(door.Object.Position with { Z = Object.Position.Z }); // from further off it would see nothing
        // A link may lead through other scenes first; its place is in its own.
        if (ProcessDeepLinkManager.Instance is { } links && links.SceneName == Scenes.Active.Name && links.GetCamerPosToSet() is var place && place != default)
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

    /// <summary>Only doors in the world count: a button of the interface stands nowhere in particular.</summary>
    private static SceneNavigator? FindDoor(string scene) =>
        Scenes.All<SceneNavigator>().Find(door => door.nextScene == scene && door.FindAbove<Canvas>() is null or { InWorld: true });
}
