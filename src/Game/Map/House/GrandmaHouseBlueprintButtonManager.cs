/*
 * Turns presses on the plan's room buttons into camera moves or scene loads. A press is looked up
 * in the room list: a room of the active scene closes the plan and moves the camera, while a room
 * of another scene starts a zoom through PanelZoom and then a load through SceneNavigator. The
 * rooms and the town sign are locked during that trip, and a failed load undoes both the locks and
 * the zoom. The highlight follows the active scene and the current waypoint name, which
 * CameraWaypoints keeps statically.
 */
using Engine;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Cameras;
using Game.App.Navigation;
using Game.Behaviours.Looks;

namespace Game.Map.House;

/// <summary>Manages the plan of the house. Pressing a room opens it, and the sign beside the house leads to the town.</summary>
public sealed partial class GrandmaHouseBlueprintButtonManager : Component
{
    [Setup] private List<GrandmaHouseBlueprintButtonsData> grandmaHouseBlueprintButtons = [];
    [Setup] private GrandmaBlueprintZoomData zoomData = null!;
    [Setup] private PanelZoom panelZoom = null!;
    /// <summary>
    /// Decides three things: whether the arrow to the town is shown, which camera size a room zoom
    /// ends with, and whether the town sign loads a scene or just closes the plan.
    /// </summary>
    [Setup] private bool inGrandmaHouse;
    [Setup] private Button toTownSign = null!;
    [Setup] private SceneObject? toTownArrow;
    [Setup] private SceneNavigator? mainMenuSceneNavigator;
    [Setup] private Image? magicRoomDoorImage;
    [Setup] private Picture? unlockedMagicRoomDoorSprite;
    [Setup] private Picture? lockedMagicRoomDoorSprite;
    [Setup] private SceneObject? magicRoomDialogueButton;
    [Setup] private Button? magicRoomTravelButton;

    private Trellum.UI.Overlay overlay = null!;
    private SceneNavigator sceneNavigator = null!;
    private CameraWaypoints? cameraWaypoints;

    protected override void OnCreated()
    {
        overlay = Get<Trellum.UI.Overlay>()!;
        sceneNavigator = Get<SceneNavigator>()!;
        foreach (var room in grandmaHouseBlueprintButtons) room.button.Initialize(OnButtonPress);
        toTownSign.OnClick += OnToTownPressed;
        overlay.OnDismissedEvent += OnDismissed;
        sceneNavigator.OnNavigationFailedEvent += OnNavigationFailed;
        ShowMapLocks(false);
    }

    protected override void OnStarted()
    {
        // CameraWaypoints may be created after this component.
        cameraWaypoints = Scenes.First<CameraWaypoints>();
        cameraWaypoints?.onWaypointChangedEvent += OnWaypointChanged;
        toTownArrow.Show(!inGrandmaHouse);
        SetRoomsInteractable(true);
        HighlightCurrentRoom(CameraWaypoints.CurrentWaypointName);
    }

    protected override void OnDestroyed()
    {
        toTownSign.OnClick -= OnToTownPressed;
        overlay.OnDismissedEvent -= OnDismissed;
        sceneNavigator.OnNavigationFailedEvent -= OnNavigationFailed;
        // Still null if OnStarted hasn't run or found no CameraWaypoints, hence the null check.
        cameraWaypoints?.onWaypointChangedEvent -= OnWaypointChanged;
        CancelDialogues();
    }

    [Operation]
    public void Show() => overlay.Show();

    [Operation]
    public void Dismiss() => overlay.Dismiss();

    /// <summary>Called when the plan appears. The player may have found the magic room since the last time.</summary>
    [Operation]
    public void OnShown()
    {
        // GoToTown may only have closed the plan, which leaves the sign disabled from its last
        // press.
        toTownSign.Interactable = true;
        ShowMagicRoomDoor(MagicRoomState.IsUnlocked());
    }

    [Operation]
    public void OnToTownPressed()
    {
        // Disabled before the delay in GoToTown, so that a second press can't start a second
        // routine.
        toTownSign.Interactable = false;
        StartRoutine(GoToTown());
    }

    private void OnButtonPress(GrandmaHouseBlueprintButton button)
    {
        // The pattern rejects two cases at once: no entry has this button, or its entry has an
        // empty scene name.
        if (grandmaHouseBlueprintButtons.Find(data => data.button == button) is not { sceneName: not "" } room)
        {
            Log.Error("Blueprint: buttonToSceneNameMap doesn't contain the button");
            return;
        }
        if (room.sceneName == Scenes.Active.Name) GoWithinScene(room.cameraWaypointName);
        else StartRoutine(GoToScene(room));
    }

    private void GoWithinScene(CameraWaypoints.WaypointName waypoint)
    {
        // Closing comes before the check for None, so a room without a waypoint still closes the
        // plan and leaves the camera where it is.
        Dismiss();
        if (waypoint == CameraWaypoints.WaypointName.None) return;
        HighlightCurrentRoom(waypoint);
        CameraWaypoints.SetWaypointName(waypoint);
        if (cameraWaypoints?.GetWaypoint(waypoint) is { } waypointObject) cameraWaypoints.SetCameraPosition(waypointObject.Position);
    }

    /// <summary>Zooms into the room until it fills the view, then loads its scene.</summary>
    private IEnumerator<Wait> GoToScene(GrandmaHouseBlueprintButtonsData room)
    {
        // Set before the load because the name is static and OnStarted reads it for the highlight.
        // None keeps the previous name.
        if (room.cameraWaypointName != CameraWaypoints.WaypointName.None) CameraWaypoints.SetWaypointName(room.cameraWaypointName);
        SetRoomsInteractable(false);
        toTownSign.Interactable = false;
        // PanelZoom divides the main camera's size by the size given here and never goes below 1.
        // With a camera size of 5, a target of 2 enlarges the plan 2.5 times, while a target of 10
        // leaves it at 1.
        panelZoom.ZoomInto(
            room.button.Object, inGrandmaHouse ? zoomData.CameraSizeOnZoomForRoomInHouse : zoomData.CameraSizeOnZoomForRoom,
            zoomData.CameraTimeToMoveForRoom, zoomData.CameraTimeToZoomForRoom);
        // The zoom runs in PanelZoom's own routine, so this delay alone decides when loading
        // starts, even if the zoom is still moving.
        yield return Wait.Seconds(zoomData.LoadingScreenDelay);
        sceneNavigator.LoadScene(room.sceneName);
    }

    /// <summary>Goes to the town. If the plan was opened from the map, closing it is enough.</summary>
    private IEnumerator<Wait> GoToTown()
    {
        yield return Wait.Seconds(zoomData.MainMenuLoadDelay);
        if (inGrandmaHouse) mainMenuSceneNavigator?.LoadNextScene();
        else Dismiss();
    }

    /// <summary>Restores the plan because the room can't be loaded.</summary>
    private void OnNavigationFailed()
    {
        panelZoom.Reset();
        SetRoomsInteractable(true);
        toTownSign.Interactable = true;
    }

    private void OnDismissed()
    {
        panelZoom.Reset();
        StopUnlocking();
    }

    private void OnWaypointChanged(CameraWaypoints.WaypointName previous, CameraWaypoints.WaypointName current) =>
        HighlightCurrentRoom(current);

    private void HighlightCurrentRoom(CameraWaypoints.WaypointName waypoint)
    {
        foreach (var room in grandmaHouseBlueprintButtons)
        {
            // A room without a waypoint stands for its whole scene and is highlighted at any
            // waypoint there. If two rooms share the active scene but have different waypoints,
            // only the one with the current waypoint is highlighted.
            var isHere = room.sceneName == Scenes.Active.Name
                && (room.cameraWaypointName == CameraWaypoints.WaypointName.None || room.cameraWaypointName == waypoint);
            if (isHere) room.button.ShowHighlight();
            else room.button.RemoveHighlight();
        }
    }

    private void ShowMagicRoomDoor(bool isFound)
    {
        // The dialogue button and the travel button are set to opposite states, so the door offers
        // either the talk or the way in.
        magicRoomDoorImage?.Picture = isFound ? unlockedMagicRoomDoorSprite : lockedMagicRoomDoorSprite;
        magicRoomDialogueButton.Show(!isFound);
        magicRoomTravelButton?.Enabled = isFound;
    }

    private void SetRoomsInteractable(bool areInteractable)
    {
        foreach (var room in grandmaHouseBlueprintButtons) room.button.ToggleActualButtons(areInteractable);
    }

    /// <summary>A room's button, its scene and its position within that scene.</summary>
    public sealed class GrandmaHouseBlueprintButtonsData
    {
        [Setup] public string sceneName { get; set; } = "";
        [Setup] public GrandmaHouseBlueprintButton button { get; set; } = null!;
        [Setup] public CameraWaypoints.WaypointName cameraWaypointName { get; set; }
    }
}
