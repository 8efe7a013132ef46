/*
 * Repeats a trip in two routines that start each other. Move puts the object at the start, raises
 * OnStartEvent between two waits and travels to the end; WaitAndLoop then pauses and calls
 * StartMoving for the next trip.
 */
using System.Numerics;
using Engine.Objects;

namespace Game.Behaviours.Movement;

/// <summary>Moves a car, a bird or a cloud from one point to another, again and again, with pauses in between.</summary>
public sealed class MoveWaitLoop : Component
{
    private const float PROXIMITY_THRESHOLD = 0.01f;

    [Setup] private SceneObject start = null!;
    [Setup] private SceneObject end = null!;
    [Setup] private float speed;
    [Setup] private float waitTimeAtStart;
    [Setup] private float waitTimeAfterStart;
    [Setup] private float waitTimeAtEnd;
    [Setup] private bool shouldStartMovingOnLoad;

    /// <summary>Raised shortly before the object starts to move.</summary>
    public event Action? OnStartEvent;

    /// <summary>
    /// Raised on arrival, before the pause at the end.
    /// </summary>
    public event Action? OnEndEvent;

    protected override void OnStarted()
    {
        // A negative pause counts as none.
        waitTimeAtEnd = MathF.Max(waitTimeAtEnd, 0);
        if (shouldStartMovingOnLoad) StartMoving();
    }

    [Operation]
    public void StartMoving() => StartRoutine(Move());

    private IEnumerator<Wait> Move()
    {
        Object.Position = start.Position;
        yield return Wait.Seconds(waitTimeAtStart);
        OnStartEvent.Raise();
        yield return Wait.Seconds(waitTimeAfterStart);
        // Depth is left out of the distance, because the object keeps the Z of the start on its
        // way. The end is read again in each step, so it may move meanwhile.
        while (Vector2.Distance(Object.Position.Flat(), end.Position.Flat()) > PROXIMITY_THRESHOLD)
        {
            Object.Position = new Vector3(Moves.Towards(Object.Position.Flat(), end.Position.Flat(), speed * Time.Step), Object.Position.Z);
            yield return Wait.Step;
        }
        OnEndEvent.Raise();
        StartRoutine(WaitAndLoop());
    }

    private IEnumerator<Wait> WaitAndLoop()
    {
        yield return Wait.Seconds(waitTimeAtEnd);
        StartMoving();
    }
}
