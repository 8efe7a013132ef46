using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Game.App.Cameras;

/// <summary>Remembers in which room of a house the camera was, and restores its position on the next visit.</summary>
public sealed class CameraWaypoints : Component
{
    private const float CameraDepth = -10;

    [Setup] private List<SceneToWaypointData> sceneToWaypointData = [];
    [Setup] private SceneObject? roomDivider;
    [Setup] private float timeIntervalToCheck = 0.5f;
    [Setup] private WaypointName left;
    [Setup] private WaypointName right;

    private readonly Dictionary<WaypointName, SceneObject> sceneToWaypointDataMap = [];
    private SceneObject? cameraTransform;
    private WaypointName lastCheckedRoom; // where the camera was at the last check

    /// <summary>Raised with the old and the new room, before <see cref="CurrentWaypointName"/> changes.</summary>
    public event Action<WaypointName, WaypointName>? onWaypointChangedEvent;

    public enum WaypointName { None, ReadingRoom, MusicRoom, Laundry, Pantry }

    /// <summary>The room in which the camera was last. Kept until the game ends.</summary>
    public static WaypointName CurrentWaypointName { get; set; }

    public static void SetWaypointName(WaypointName name) => CurrentWaypointName = name;

    protected override void OnCreated()
    {
        cameraTransform = Camera.Main?.Object;
        if (cameraTransform is null) return;
        Object.Position = cameraTransform.Position with { X = Object.Position.X };
        foreach (var data in sceneToWaypointData)
            if (data.waypoint is { } waypoint) sceneToWaypointDataMap[data.waypointName] = waypoint;
        if (CurrentWaypointName != WaypointName.None && GetWaypoint(CurrentWaypointName) is { } remembered)
        {
            cameraTransform.Position = remembered.Position with { Z = cameraTransform.Position.Z };
            UpdatePan();
        }
        if (sceneToWaypointData.Count > 0) StartRoutine(WatchRooms());
    }

    public SceneObject? GetWaypoint(WaypointName name) => sceneToWaypointDataMap.GetValueOrDefault(name).Alive();

    public void SetCameraPosition(Vector3 position)
    {
        if (cameraTransform.Alive() is not { } camera) return;
        position.Z = CameraDepth;
        if (camera.Get<MoveToPosition>() is { } motion)
        {
            motion.MoveTo(position);
            return;
        }
        camera.Position = position;
        UpdatePan();
    }

    private IEnumerator<Wait> WatchRooms()
    {
        while (true)
        {
            yield return Wait.Seconds(timeIntervalToCheck);
            if (cameraTransform.Alive() is not { } camera || roomDivider.Alive() is not { } divider) yield break;
            var room = camera.Position.X < divider.Position.X ? left : right;
            // CurrentWaypointName may already be a room of the next scene while this one is still open.
            if (room == lastCheckedRoom) continue;
            lastCheckedRoom = room;
            if (room == CurrentWaypointName) continue;
            onWaypointChangedEvent.Raise(CurrentWaypointName, room);
            CurrentWaypointName = room;
        }
    }

    private void UpdatePan()
    {
        if (cameraTransform?.Get<Pan>() is not { } pan) return;
        pan.Initialize();
        pan.UpdateBounds();
        pan.ClampCameraPosition();
    }

    /// <summary>Assigns a name to a position in the scene.</summary>
    public sealed class SceneToWaypointData
    {
        [Setup] public WaypointName waypointName { get; set; }
        [Setup] public SceneObject? waypoint { get; set; }
    }
}
