/*
 * Shows a house plan whose buttons lead to rooms, and marks the room the player is in. Each entry
 * ties a button to a scene and, if the room is only part of a scene, to a camera waypoint.
 * OnCreated wires the buttons, and OnStarted finds the scene's CameraWaypoints, locks rooms and
 * sets the first highlight. A press then either loads another scene or closes the plan and moves
 * the camera, while waypoint changes keep the highlight up to date.
 */
using Engine;
using Engine.Interface;
using Engine.Objects;
using Game.App.Cameras;
using Game.App.Navigation;

namespace Game.Guided.House;

/// <summary>The plan of the house: a touch on a room leads there, the sign beside the house leads to the town.</summary>
public sealed class GrandmaHouseBlueprintButtonManager : Component
{
    [Setup] private List<GrandmaHouseBlueprintButtonsData> grandmaHouseBlueprintButtons = [];
    [Setup] private bool inGrandmaHouse;
    [Setup] private Button toTownSign = null!;
    [Setup] private SceneNavigator? mainMenuSceneNavigator;

    private Trellum.UI.Overlay overlay = null!;
    private SceneNavigator sceneNavigator = null!;
    private CameraWaypoints? cameraWaypoints;

    protected override void OnCreated()
    {
        (overlay, sceneNavigator) = (Get<Trellum.UI.Overlay>()!, Get<SceneNavigator>()!);
        // The button passes itself to the callback, so one handler serves all rooms.
        foreach (var room in grandmaHouseBlueprintButtons) room.button.Initialize(OnButtonPress);
        toTownSign.OnClick += OnToTownPressed;
    }

    protected override void OnStarted()
    {
        // The rooms of the place are only there once the whole scene is.
        cameraWaypoints = Scenes.First<CameraWaypoints>();
        if (cameraWaypoints is not null) cameraWaypoints.onWaypointChangedEvent += OnWaypointChanged;
        // A room whose scene doesn't exist is shown locked, and its button can't be pressed.
        foreach (var room in grandmaHouseBlueprintButtons) room.button.SetLocked(!Scenes.Exists(room.sceneName));
        ShowWhereWeAre(CameraWaypoints.CurrentWaypointName);
    }

    protected override void OnDestroyed()
    {
        toTownSign.OnClick -= OnToTownPressed;
        if (cameraWaypoints is not null) cameraWaypoints.onWaypointChangedEvent -= OnWaypointChanged;
    }

    [Operation]
    public void Show() => overlay.Show();

    [Operation]
    public void Dismiss() => overlay.Dismiss();

    private void OnButtonPress(GrandmaHouseBlueprintButton button)
    {
        // Fails both when no entry has this button and when its entry has an empty scene name, so
        // room.sceneName is filled from here on.
        if (grandmaHouseBlueprintButtons.Find(data => data.button == button) is not { sceneName: not "" } room)
        {
            Log.Error("Blueprint: buttonToSceneNameMap doesn't contain the button");
            return;
        }
        var hasOwnPlace = room.cameraWaypointName != CameraWaypoints.WaypointName.None;
        if (room.sceneName != Scenes.Active.Name)
        {
            // The next scene opens in this very room.
            if (hasOwnPlace) CameraWaypoints.SetWaypointName(room.cameraWaypointName);
            sceneNavigator.LoadScene(room.sceneName);
            return;
        }
        Dismiss();
        if (!hasOwnPlace) return;
        // Called directly, as a scene without CameraWaypoints has no event that would move the
        // highlight.
        ShowWhereWeAre(room.cameraWaypointName);
        CameraWaypoints.SetWaypointName(room.cameraWaypointName);
        if (cameraWaypoints?.GetWaypoint(room.cameraWaypointName) is { } place) cameraWaypoints.SetCameraPosition(place.Position);
    }

    /// <summary>On the map the town lies right behind the plan.</summary>
    private void OnToTownPressed()
    {
        if (inGrandmaHouse) mainMenuSceneNavigator?.LoadNextScene();
        else Dismiss();
    }

    private void OnWaypointChanged(CameraWaypoints.WaypointName left, CameraWaypoints.WaypointName entered) => ShowWhereWeAre(entered);

    private void ShowWhereWeAre(CameraWaypoints.WaypointName waypoint)
    {
        foreach (var room in grandmaHouseBlueprintButtons)
        {
            // A room without its own waypoint matches anywhere in its scene. If two rooms share
            // the active scene with waypoints A and B, entering B marks only the second; a third
            // room there with None is marked as well.
            var isHere = room.sceneName == Scenes.Active.Name && (room.cameraWaypointName == CameraWaypoints.WaypointName.None || room.cameraWaypointName == waypoint);
            if (isHere) room.button.ShowHighlight();
            else room.button.RemoveHighlight();
        }
    }

    /// <summary>Where a room is: a scene, or a part of one.</summary>
    public sealed class GrandmaHouseBlueprintButtonsData
    {
        [Setup] public string sceneName { get; set; } = "";
        [Setup] public GrandmaHouseBlueprintButton button { get; set; } = null!;
        [Setup] public CameraWaypoints.WaypointName cameraWaypointName { get; set; }
    }
}
