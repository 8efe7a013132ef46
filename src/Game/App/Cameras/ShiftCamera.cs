/*
 * Moves the main camera down to a set height when the component is enabled and, if configured,
 * back up when it is disabled. UseMainCamera caches the camera's components and runs before each
 * move, so a change of main camera is noticed. Vertical scrollers are switched off on enabling and
 * on again on disabling, and a pan stops a move that is under way.
 */
using Engine.Drawing;
using Engine.Objects;

namespace Game.App.Cameras;

/// <summary>Shifts the view while a panel covers the lower part of the screen.</summary>
public sealed class ShiftCamera : Component
{
    [Setup] private float shiftValue = 5;
    [Setup] private float referenceAspectRatio = 2.2222223f;
    [Setup] private bool shouldResetCameraOnDisable = true;

    private float aspectRatioMultiplier;
    private float cameraY;
    private Camera? currentCamera;
    private CameraZoom? cameraZoom;
    private MoveToPosition? moveToPosition;
    private Pan? pan;
    private List<ScreenScroller> screenScrollers = [];

    /// <summary>Whether the view moves back when the panel is closed.</summary>
    public bool ShouldResetCameraOnDisable { get => shouldResetCameraOnDisable; set => shouldResetCameraOnDisable = value; }

    /// <summary>
    /// On a 2400 by 1080 screen the multiplier is 2 / 2.2222223, about 0.9, so the default of 5
    /// gives about 4.5 at zoom level 1. That level is also assumed without a CameraZoom.
    /// </summary>
    public float ShiftValue => shiftValue * aspectRatioMultiplier * (cameraZoom?.CurrentZoomLevel ?? 1);

    protected override void OnCreated()
    {
        aspectRatioMultiplier = (int)Screen.Size.X / (int)Screen.Size.Y / referenceAspectRatio; // integer division rounds the ratio down
        UseMainCamera();
        Scenes.ActiveChanged += OnActiveSceneChanged;
    }

    protected override void OnEnabled()
    {
        UseMainCamera();
        // Measured from the lower pan bound and not from the camera, so repeated shifts end at the
        // same height. A bound of -3 and a shift of 4.5 give -7.5.
        cameraY = (pan?.MinCameraBounds.Y ?? 0) - ShiftValue;
        SetScrollersEnabled(false);
        ShiftCameraY();
    }

    protected override void OnDisabled()
    {
        SetScrollersEnabled(true);
        if (shouldResetCameraOnDisable) ResetCamera();
    }

    protected override void OnDestroyed()
    {
        Scenes.ActiveChanged -= OnActiveSceneChanged;
        pan?.onPanStartEvent -= OnPanStart;
    }

    [Operation]
    public void ShiftCameraY() => ShiftCameraY(cameraY);

    public void ShiftCameraY(float y)
    {
        UseMainCamera();
        if (currentCamera.Alive() is { } camera) moveToPosition.Alive()?.MoveTo(camera.Object.Position with { Y = y });
    }

    [Operation]
    public void ResetCamera()
    {
        UseMainCamera();
        if (currentCamera.Alive() is not { } camera || moveToPosition.Alive() is not { } motion) return;
        // Starts from the camera's present height: -7.5 + 4.5 gives -3 again. If the shift was cut
        // short, the sum is higher, and the clamp below keeps it within the pan bounds.
        var y = camera.Object.Position.Y + ShiftValue;
        if (pan is not null) y = MathF.Min(MathF.Max(y, pan.MinCameraBounds.Y), pan.MaxCameraBounds.Y);
        motion.MoveTo(camera.Object.Position with { Y = y });
    }

    private void OnActiveSceneChanged(Scene scene) => UseMainCamera();

    private void UseMainCamera()
    {
        if (Camera.Main is not { } main || main == currentCamera) return;
        // Has to come before pan is replaced, or the previous camera's pan would keep calling this
        // component.
        pan?.onPanStartEvent -= OnPanStart;
        currentCamera = main;
        moveToPosition = main.Get<MoveToPosition>();
        pan = main.Get<Pan>();
        cameraZoom = main.Get<CameraZoom>();
        screenScrollers = main.Object.AllBelow<ScreenScroller>();
        pan?.onPanStartEvent += OnPanStart;
    }

    private void OnPanStart() => moveToPosition.Alive()?.Stop();

    private void SetScrollersEnabled(bool on)
    {
        foreach (var scroller in screenScrollers)
            if (!scroller.IsDestroyed && scroller.Direction is Pan.Direction.Up or Pan.Direction.Down) scroller.Enabled = on;
    }
}
