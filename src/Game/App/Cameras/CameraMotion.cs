/*
 * Moves the object in X and Y and changes the camera's size, each over a given number of seconds.
 * The two run in separate routines, so they can overlap, and a new request replaces only the
 * routine of its own kind. OnCreated records the position and size that the resets and the
 * percentages refer to. The events are raised when a routine reaches its end, not when another
 * request replaces it.
 */
using System.Numerics;
using Engine;
using Engine.Drawing;
using Engine.Objects;

namespace Game.App.Cameras;

/// <summary>Moves and zooms a camera smoothly, and resets both.</summary>
public sealed class CameraMotion : Component
{
    /// <summary>
    /// Keeps the size above zero: a request for 0 results in 0.01.
    /// </summary>
    private const float MIN_ORTHOGRAPHIC_SIZE = 0.01f;

    [Setup] private Mode moveMode;
    [Setup] private float defaultTimeToMove = 0.5f;
    [Setup] private Mode zoomMode;
    [Setup] private float defaultTimeToZoom = 0.5f;

    private Camera? camera;
    private Vector3 originalPosition;
    private float originalOrthographicSize;
    private Routine? moveRoutine;
    private Routine? zoomRoutine;

    public event Action? onMoveCompleteEvent;
    public event Action? onZoomCompleteEvent;

    public enum Mode { MoveTowards, Lerp }

    protected override void OnCreated()
    {
        camera = Get<Camera>();
        originalPosition = Object.Position;
        originalOrthographicSize = camera?.Size ?? 0;
        if (camera is null) Log.Info($"{Name} : Camera not found");
    }

    public void LerpTo(Vector3 position) => LerpTo(position, defaultTimeToMove);

    public void LerpTo(Vector3 position, float seconds)
    {
        if (camera is null) return;
        // The old routine has to end first, or both would write the position in each frame.
        StopRoutine(moveRoutine);
        moveRoutine = StartRoutine(Move(position.Flat(), seconds));
    }

    /// <summary>Zooms relative to the original size: 200 percent shows everything twice as large.</summary>
    public void Zoom(float percent) => Zoom(percent, defaultTimeToZoom);

    /// <summary>
    /// The size is half the visible height, so a larger percentage needs a smaller size: from 5,
    /// 200 percent gives 5 / 200 * 100 = 2.5, and 50 percent gives 10.
    /// </summary>
    public void Zoom(float percent, float seconds) => ZoomAbsolute(originalOrthographicSize / percent * 100, seconds);

    public void ResizePercent(float percent, float seconds) => Zoom(percent, seconds);

    public void ZoomAbsolute(float size) => ZoomAbsolute(size, defaultTimeToZoom);

    public void ZoomAbsolute(float size, float seconds)
    {
        if (camera is null) return;
        StopRoutine(zoomRoutine);
        zoomRoutine = StartRoutine(Resize(camera, MathF.Max(size, MIN_ORTHOGRAPHIC_SIZE), seconds));
    }

    [Operation]
    public void ResetPosition() => LerpTo(originalPosition);

    public void ResetPosition(float seconds) => LerpTo(originalPosition, seconds);

    /// <summary>
    /// Sets the whole vector in one step, including Z, which LerpTo leaves as it is.
    /// </summary>
    public void ResetPositionFast(float seconds) => Object.Position = originalPosition;

    [Operation]
    public void ResetZoom() => ZoomAbsolute(originalOrthographicSize);

    public void ResetZoom(float seconds) => ZoomAbsolute(originalOrthographicSize, seconds);

    public void ResetZoomFast() => camera?.Size = originalOrthographicSize;

    private IEnumerator<Wait> Move(Vector2 target, float duration)
    {
        // Used by MoveTowards only: 10 units in 0.5 seconds give 20 units per second. With a
        // duration of 0 the loop is skipped and the target is set at once.
        var speed = Vector2.Distance(FlatPosition, target) / duration;
        for (var elapsed = 0f; FlatPosition != target && elapsed < duration; elapsed += Time.Delta)
        {
            // Lerp covers the share of the remaining way that this frame has of the remaining
            // time, which gives an even speed. With 0.5 seconds and frames of 0.1, the shares are
            // 1/5, 1/4, 1/3, 1/2 and 1.
            FlatPosition = moveMode == Mode.Lerp
                ? Vector2.Lerp(FlatPosition, target, Math.Clamp(Time.Delta / (duration - elapsed), 0, 1))
                : Moves.Towards(FlatPosition, target, speed * Time.Delta);
            yield return Wait.Frame;
        }
        FlatPosition = target;
        onMoveCompleteEvent.Raise();
    }

    private IEnumerator<Wait> Resize(Camera view, float target, float duration)
    {
        var speed = MathF.Abs(target - view.Size) / duration;
        for (var elapsed = 0f; view.Size != target && elapsed < duration; elapsed += Time.Delta)
        {
            // Here the share grows with the elapsed time and applies to the current size, so the
            // zoom starts slowly. From 10 to 5 in 0.5 seconds with frames of 0.1, the sizes are
            // 10, 9, 7.4 and so on.
            view.Size = zoomMode == Mode.Lerp
                ? float.Lerp(view.Size, target, elapsed / duration)
                : Moves.Towards(view.Size, target, speed * Time.Delta);
            yield return Wait.Frame;
        }
        view.Size = target;
        onZoomCompleteEvent.Raise();
    }

    /// <summary>
    /// The setter keeps Z, so a motion can't change the camera's depth.
    /// </summary>
    private Vector2 FlatPosition
    {
        get => Object.Position.Flat();
        set => Object.Position = new Vector3(value, Object.Position.Z);
    }
}
