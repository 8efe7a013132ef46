using System.Numerics;
using Engine.Objects;
using Game.App.Touch;

namespace Game.App.Cameras;

/// <summary>
/// Moves the object smoothly to a position. If it is the main camera, input is blocked meanwhile.
/// If the player is already panning, the motion ends at once.
/// </summary>
public sealed class MoveToPosition : Component
{
    private const float DISTANCE_THRESHOLD = 0.01f;
    private const float MinStep = 0.0005f;

    [Setup] private float speed = 5;
    [Setup] private Mode mode;
    [Setup] private bool isMainCamera;

    private Vector3 destination;
    private Routine? moveRoutine;
    private Pan? pan;

    public enum Mode { Lerp, MoveTowards }

    protected override void OnCreated()
    {
        pan = Get<Pan>();
        if (isMainCamera && pan is not null) pan.onPanStartEvent += Stop;
    }

    protected override void OnDestroyed()
    {
        if (isMainCamera && pan is not null) pan.onPanStartEvent -= Stop;
    }

    [Operation]
    public void MoveTo(SceneObject target) => MoveTo(target.Position);

    public void MoveTo(Vector3 position)
    {
        destination = position;
        StopRoutine(moveRoutine);
        moveRoutine = StartRoutine(isMainCamera ? MoveCamera() : Move());
    }

    [Operation]
    public void Stop() => StopRoutine(moveRoutine);

    private IEnumerator<Wait> Move()
    {
        while (!HasArrived)
        {
            Object.Position = GetNextPosition();
            yield return Wait.Frame;
        }
        Object.Position = destination;
    }

    private IEnumerator<Wait> MoveCamera()
    {
        var before = (X: pan?.enableXAxis ?? true, Y: pan?.enableYAxis ?? true);
        InputHandler.CameraMotions.Add(this);
        SetPanAxes(false, false);
        try
        {
            while (!HasArrived)
            {
                var last = Object.Position;
                Object.Position = GetNextPosition();
                pan?.ClampCameraPosition();
                if (Vector3.Distance(Object.Position, last) < MinStep) break; // stopped by the scene's bounds
                if (pan is { IsPanning: true }) yield break;
                yield return Wait.Frame;
            }
            Object.Position = destination;
            pan?.ClampCameraPosition();
        }
        finally
        {
            // Input has to be enabled again even if the motion is cancelled.
            InputHandler.CameraMotions.Remove(this);
            // A panel that had disabled an axis may have been closed during the motion, which enables the axis again.
            SetPanAxes(before.X || pan is { enableXAxis: true }, before.Y || pan is { enableYAxis: true });
        }
    }

    private bool HasArrived => Vector3.Distance(Object.Position, destination) <= DISTANCE_THRESHOLD;

    private Vector3 GetNextPosition() => mode == Mode.MoveTowards
        ? Moves.Towards(Object.Position, destination, speed * Time.Delta)
        : Vector3.Lerp(Object.Position, destination, Math.Clamp(speed * Time.Delta, 0, 1));

    private void SetPanAxes(bool x, bool y)
    {
        if (pan is not { IsDestroyed: false }) return;
        pan.enableXAxis = x;
        pan.enableYAxis = y;
    }
}
