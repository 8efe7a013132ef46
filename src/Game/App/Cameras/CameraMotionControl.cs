/*
 * Holds the settings of one camera motion and starts it on request. OnStarted chooses the
 * CameraMotion, either the assigned one or the main camera's, and logs missing settings.
 * ExecuteMotion then starts the move, the zoom or both side by side, and skips a part whose object
 * is missing.
 */
using Engine;
using Engine.Drawing;
using Engine.Objects;

namespace Game.App.Cameras;

/// <summary>Lets buttons and animation clips start a camera motion.</summary>
public sealed class CameraMotionControl : Component
{
    private static readonly float minimumZoomPercent = 1;

    [Setup] private CameraType whichCamera;
    [Setup] private CameraMotion? cameraMotion;
    [Setup] private bool shouldMove;
    [Setup] private SceneObject? moveTo;
    [Setup] private float timeToMove;
    [Setup] private bool shouldZoom;
    [Setup] private float zoomPercent = 100;
    [Setup] private float timeToZoom;

    public enum CameraType { MainCamera, CustomCamera }

    public bool UsingCustomCamera => whichCamera == CameraType.CustomCamera;

    protected override void OnStarted()
    {
        if (!UsingCustomCamera) cameraMotion = Camera.Main?.Get<CameraMotion>();
        else if (cameraMotion is null) Log.Error($"{Name} : camera not assigned!");
        if (shouldMove && moveTo is null) Log.Error($"{Name} : 'Move To' transform not assigned!");
    }

    [Operation]
    public void ExecuteMotion()
    {
        if (cameraMotion.Alive() is not { } motion) return;
        if (shouldMove && moveTo.Alive() is { } target) motion.LerpTo(target.Position, timeToMove);
        // CameraMotion divides by the percentage, so it must stay above zero: 0 becomes 1, which
        // shows 100 times the original size.
        if (shouldZoom) motion.Zoom(MathF.Max(zoomPercent, minimumZoomPercent), timeToZoom);
    }
}
