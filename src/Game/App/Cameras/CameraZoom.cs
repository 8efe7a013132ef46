/*
 * Toggles the camera's size between the one it had on creation and a configured one. Zoom, called
 * by the buttons or as an operation, starts ZoomTo, which changes the size frame by frame, keeps
 * Pan's bounds up to date and disables the buttons meanwhile. At the end it calls OnZoomedIn or
 * OnZoomedOut, which record the new state, raise the static events and rescale the listed objects.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.App.Cameras;

/// <summary>Switches a camera between its original size and a closer view.</summary>
public sealed class CameraZoom : Component
{
    [Setup] private float targetValue = 3;
    [Setup] private float time = 0.5f;
    [Setup] private List<ZoomButtonData> zoomButtonData = [];
    [Setup] private List<SceneObject> scaleWithZoom = [];

    private Camera? gameCamera;
    private Pan? pan;
    private float originalSize;
    private float zoomSpeed;
    /// <summary>
    /// Describes the last completed zoom: still false while zooming in, and still true while
    /// zooming out.
    /// </summary>
    private bool zoomedIn;
    private Routine? zoomRoutine;

    public static event Action? OnCameraZoomedInEvent;
    public static event Action? OnCameraZoomedOutEvent;

    /// <summary>The camera's size relative to the original one: 1 if not zoomed, less if zoomed in.</summary>
    public float CurrentZoomLevel => gameCamera is null ? 1 : gameCamera.Size / originalSize;

    protected override void OnCreated()
    {
        gameCamera = Get<Camera>();
        pan = Get<Pan>();
        originalSize = gameCamera?.Size ?? 1;
        // Going from size 5 to 3 in 0.5 seconds gives a speed of 4. The lower limit for the time
        // avoids a division by zero.
        zoomSpeed = MathF.Abs(originalSize - targetValue) / MathF.Max(time, 0.001f);
        foreach (var data in zoomButtonData)
            data.zoomButton?.OnClick += Zoom;
    }

    protected override void OnDestroyed()
    {
        foreach (var data in zoomButtonData)
            data.zoomButton?.OnClick -= Zoom;
    }

    [Operation]
    public void Zoom()
    {
        // The state changes only at the end of a zoom, so a second call during one would choose
        // the same direction again.
        if (zoomRoutine is { IsDone: false }) return;
        ShowPictures(isCloser: !zoomedIn);
        zoomRoutine = StartRoutine(ZoomTo(zoomedIn ? originalSize : targetValue, zoomedIn ? OnZoomedOut : OnZoomedIn));
    }

    [Operation]
    public void ResetZoom()
    {
        // If the camera is already zooming out, Zoom returns without effect and that motion goes
        // on.
        if (zoomedIn) Zoom();
        else if (zoomRoutine is { IsDone: false })
        {
            StopRoutine(zoomRoutine); // the camera is still zooming in
            ShowPictures(isCloser: false);
            // OnZoomedIn hasn't run yet, so there is no state or scale to undo, and the callback
            // is empty.
            zoomRoutine = StartRoutine(ZoomTo(originalSize, static () => { }));
        }
    }

    [Operation]
    public void ResetZoomFast()
    {
        if (!zoomedIn || gameCamera is null) return;
        gameCamera.Size = originalSize;
        pan?.UpdateBounds();
        ShowPictures(isCloser: false);
        zoomedIn = false;
    }

    private IEnumerator<Wait> ZoomTo(float target, Action onDone)
    {
        if (gameCamera is null) yield break;
        SetButtonsEnabled(false);
        // Stopping the routine midway must not leave the buttons disabled.
        try
        {
            while (gameCamera.Size != target)
            {
                gameCamera.Size = Moves.Towards(gameCamera.Size, target, zoomSpeed * Time.Delta);
                // Pan derives the camera's limits from its size, so this has to follow each
                // change. It also pulls the camera back inside when zooming out near an edge.
                pan?.UpdateBounds();
                yield return Wait.Frame;
            }
        }
        finally { SetButtonsEnabled(true); }
        onDone();
    }

    private void OnZoomedIn()
    {
        zoomedIn = true;
        OnCameraZoomedInEvent.Raise();
        // Keeps the objects' size on the screen: from size 5 to 3, they shrink to 0.6 while the
        // view enlarges them by 5/3. OnZoomedOut applies the inverse factor.
        Rescale(targetValue / originalSize);
    }

    private void OnZoomedOut()
    {
        zoomedIn = false;
        OnCameraZoomedOutEvent.Raise();
        Rescale(originalSize / targetValue);
    }

    private void Rescale(float factor)
    {
        foreach (var thing in scaleWithZoom)
            if (!thing.IsDestroyed) thing.LocalScale = new Vector3(thing.LocalScale.X * factor, thing.LocalScale.Y * factor, 1);
    }

    private void ShowPictures(bool isCloser)
    {
        foreach (var data in zoomButtonData)
            data.zoomButtonImage?.Picture = isCloser ? data.zoomOutSprite : data.zoomInSprite;
    }

    private void SetButtonsEnabled(bool on)
    {
        // A button may have been destroyed by the time ZoomTo's finally block runs.
        foreach (var data in zoomButtonData)
            data.zoomButton.Alive()?.Interactable = on;
    }

    /// <summary>A zoom button and its pictures for zooming in and out.</summary>
    public sealed class ZoomButtonData
    {
        [Setup] public Button? zoomButton { get; set; }
        [Setup] public Image? zoomButtonImage { get; set; }
        [Setup] public Picture? zoomInSprite { get; set; }
        [Setup] public Picture? zoomOutSprite { get; set; }
    }
}
