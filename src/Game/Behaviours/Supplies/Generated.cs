using System.Numerics;
using Engine;
using Engine.Animation;
using Engine.Objects;
using Game.WorldModel;

namespace Game.Behaviours.Supplies;

/// <summary>An item given by a <see cref="Generator"/>. It glides out, then falls. Once destroyed, it can be given again.</summary>
public sealed class Generated : Component
{
    public static readonly string OnGeneratedTrigger = "OnGenerated";

    private const float ArrivalDistanceSquared = 1e-10f;

    private State currentState = State.Idle;
    private Base? _base;
    private Animator? animator;
    private Draggable? draggable;

    /// <summary>Raised when such an item was destroyed, with its name.</summary>
    public static event Action<string>? OnDestroyedEvent;

    public enum State { MoveToEndPosition, Idle }

    /// <summary>Whether the item is gliding to the place where it will fall.</summary>
    public bool IsMoving => currentState == State.MoveToEndPosition;

    protected override void OnCreated()
    {
        _base = Get<Base>();
        animator = Get<Animator>();
        draggable = Get<Draggable>();
    }

    protected override void OnDestroyed()
    {
        OnDestroyedEvent.Raise(_base?.GetName() ?? "");
        draggable?.OnPickedUpEvent -= CancelMove;
    }

    public void OnGenerated(Vector2 endPosition, float timeToTravel, Generator generator)
    {
        Log.Info($"{generator.GeneratorName} Generated: {_base?.GetName()}");
        if (draggable is not null)
        {
            draggable.Stabilize(false);
            draggable.OnPickedUpEvent += CancelMove;
        }
        currentState = State.MoveToEndPosition;
        animator?.SetTrigger(OnGeneratedTrigger);
        if (_base is not null) StartRoutine(MoveToEndPosition(_base, endPosition, timeToTravel));
    }

    /// <summary>Stops the gliding when the item is picked up.</summary>
    public void CancelMove()
    {
        currentState = State.Idle;
        animator?.ResetTrigger(OnGeneratedTrigger);
    }

    private IEnumerator<Wait> MoveToEndPosition(Base itemBase, Vector2 endPosition, float timeToTravel)
    {
        var speed = Vector2.Distance(itemBase.TargetPosition.Flat(), endPosition) / timeToTravel;
        while (IsMoving && Vector2.DistanceSquared(itemBase.TargetPosition.Flat(), endPosition) >= ArrivalDistanceSquared)
        {
            itemBase.TargetPosition = new Vector3(Moves.Towards(itemBase.TargetPosition.Flat(), endPosition, speed * Time.Step), 0);
            yield return Wait.Step;
        }
        if (IsMoving) draggable?.Fall();
        currentState = State.Idle;
    }
}
