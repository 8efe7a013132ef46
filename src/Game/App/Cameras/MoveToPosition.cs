using System.Numerics;
using Engine.Objects;
using Game.App.Touch;

namespace Game.App.Cameras;

/// <summary>Glides its object to a place. While the camera flies, nothing can be touched; a finger that pans takes over.</summary>
public sealed class MoveToPosition : Component
{
    private const float DISTANCE_THRESHOLD = 0.01f;
    private const float LeastStep = 0.0005f;

    [Setup] private float speed = 5;
    [Setup] private Mode mode;
    [Setup] private bool isMainCamera;

    private Vector3 destination;
    private Routine? move;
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
    public void MoveTo(SceneObject place) => MoveTo(place.Position);

    public void MoveTo(Vector3 position)
    {
        destination = position;
        StopRoutine(move);
        move = StartRoutine(isMainCamera ? FlyCamera() : Move());
    }

    [Operation]
    public void Stop() => StopRoutine(move);

    private IEnumerator<Wait> Move()
    {
        while (!HasArrived)
        {
            Object.Position = NextPosition();
            yield return Wait.Frame;
        }
        Object.Position = destination;
    }

    private IEnumerator<Wait> FlyCamera()
    {
        var before = (X: pan?.enableXAxis ?? true, Y: pan?.enableYAxis ?? true);
        InputHandler.Flights.Add(this);
        SwitchPan(false, false);
        try
        {
            while (!HasArrived)
            {
                var last = Object.Position;
                Object.Position = NextPosition();
                pan?.ClampCameraPosition();
                if (Vector3.Distance(Object.Position, last) < LeastStep) break; // the edge of the scene holds it
                if (pan is { IsPanning: true }) yield break;
                yield return Wait.Frame;
            }
            Object.Position = destination;
            pan?.ClampCameraPosition();
        }
        finally
        {
            // However the flight ends, the child can play on.
            InputHandler.Flights.Remove(this);
            SwitchPan(before.X, before.Y);
        }
    }

    private bool HasArrived => Vector3.Distance(Object.Position, destination) <= DISTANCE_THRESHOLD;

    private Vector3 NextPosition() => mode == Mode.MoveTowards
        ? Moves.Towards(Object.Position, destination, speed * Time.Delta)
        : Vector3.Lerp(Object.Position, destination, Math.Clamp(speed * Time.Delta, 0, 1));

    private void SwitchPan(bool x, bool y)
    {
        if (pan is { IsGone: false }) (pan.enableXAxis, pan.enableYAxis) = (x, y);
    }
}
