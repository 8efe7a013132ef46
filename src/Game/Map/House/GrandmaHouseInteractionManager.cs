using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Game.App.Cameras;
using Game.App.Screens;
using Game.App.Touch;

namespace Game.Map.House;

/// <summary>Moves the camera to grandma's house on the map, opens the plan there, and moves it back when the plan is closed.</summary>
public sealed class GrandmaHouseInteractionManager : Component
{
    [Setup] private CameraMotion cameraMotion = null!;
    [Setup] private GrandmaBlueprintZoomData zoomData = null!;
    [Setup] private Trellum.UI.Overlay overlay = null!;
    [Setup] private Button? grandmaHouseButton;
    [Setup] private MapButtonController? mapButtonController;

    private Routine? cameraRoutine;
    private Routine? pressRoutine;
    private Vector3 startPosition; // depends on the page of the map
    private bool isAtHouse;

    /// <summary>Whether the player has opened another page of the map, or a screen that lies over the map.</summary>
    private bool IsHidden => mapButtonController?.Get<HandleScrollableMap>() is { } map && !map.IsShowing(this);

    [Operation]
    public void OnGrandmaHouseButtonPressed()
    {
        if (isAtHouse) return;
        isAtHouse = true;
        if (cameraRoutine is not { IsDone: false }) startPosition = cameraMotion.Object.Position;
        mapButtonController?.ToggleMapButtons(false);
        StartCameraMotion(MoveToHouse());
    }

    /// <summary>Presses the house automatically, after a moment in which the player can see where it is.</summary>
    [Operation]
    public void StartGrandmaHouseFlow()
    {
        if (pressRoutine is not { IsDone: false }) pressRoutine = StartRoutine(PressAfterDelay());
    }

    [Operation]
    public void PressGrandmaHouseButton() => grandmaHouseButton.Alive()?.Click();

    /// <summary>Called when the plan is closed.</summary>
    [Operation]
    public void ResetZoom()
    {
        if (!isAtHouse) return;
        isAtHouse = false;
        mapButtonController?.ToggleMapButtons(true);
        StartCameraMotion(MoveBack());
    }

    private void StartCameraMotion(IEnumerator<Wait> motion)
    {
        StopRoutine(cameraRoutine);
        cameraRoutine = StartRoutine(motion);
    }

    private IEnumerator<Wait> MoveToHouse()
    {
        Pan.Holds.Add(this);
        InputHandler.CameraMotions.Add(this);
        try
        {
            cameraMotion.LerpTo(Object.Position, zoomData.CameraTimeToMoveForBlueprint);
            cameraMotion.ZoomAbsolute(zoomData.CameraSizeOnZoomForBlueprint, zoomData.CameraTimeToZoomForBlueprint);
            yield return Wait.Seconds(zoomData.BlueprintFadeInDelay);
        }
        finally { InputHandler.CameraMotions.Remove(this); }
        if (IsHidden) ResetZoom();
        else overlay.Show();
    }

    private IEnumerator<Wait> MoveBack()
    {
        var pageView = cameraMotion.Get<PageView>()!;
        InputHandler.CameraMotions.Add(this);
        try
        {
            cameraMotion.ZoomAbsolute(pageView.FittedSize, zoomData.CameraTimeToZoomOutForBlueprint);
            cameraMotion.LerpTo(startPosition, zoomData.CameraTimeToMoveForBlueprint);
            yield return Wait.Seconds(MathF.Max(zoomData.CameraTimeToZoomOutForBlueprint, zoomData.CameraTimeToMoveForBlueprint));
            yield return Wait.Frame;
            pageView.Fit();
        }
        finally
        {
            InputHandler.CameraMotions.Remove(this);
            Pan.Holds.Remove(this);
        }
    }

    /// <summary>Presses the house, unless the player has opened another screen or page meanwhile.</summary>
    private IEnumerator<Wait> PressAfterDelay()
    {
        InputHandler.CameraMotions.Add(this);
        mapButtonController?.ToggleMapButtons(false);
        try { yield return Wait.Seconds(zoomData.CameraTimeToMoveForBlueprint); }
        finally
        {
            InputHandler.CameraMotions.Remove(this);
            mapButtonController?.ToggleMapButtons(true);
        }
        if (!Foreground.IsTaken && !IsHidden) PressGrandmaHouseButton();
    }
}
