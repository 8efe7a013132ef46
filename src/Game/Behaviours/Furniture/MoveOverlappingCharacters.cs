using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Game.App.Cameras;
using Game.App.Touch;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Behaviours.Furniture;

/// <summary>Moves all characters and items that are completely in its zone to another place, as a lift or a magic carpet does.</summary>
public sealed class MoveOverlappingCharacters : Component
{
    [Setup] private Pan? panComponent;
    [Setup] private SceneObject? targetTransform;
    [Setup] private Sprite? targetBounds;
    [Setup] private Animator? targetAnimator;
    [Setup] private string targetTrigger = "";
    [Setup] private Tappable? targetTappable;

    private readonly List<Collider> overlappingColliders = [];
    private Box? boxCollider;

    protected override void OnCreated()
    {
        boxCollider = Get<Box>();
        panComponent ??= Camera.Main?.Get<Pan>();
        Draggable.OnAnyDraggedEndEvent += AddIfInside;
    }

    protected override void OnDestroyed() => Draggable.OnAnyDraggedEndEvent -= AddIfInside;

    protected override void OnContactEnter(Collider other)
    {
        if (other.Get<Draggable>() is not null && !overlappingColliders.Contains(other)) overlappingColliders.Add(other);
    }

    protected override void OnContactExit(Collider other) => overlappingColliders.Remove(other);

    [Operation] public void SetTargetTransform(SceneObject? target) => targetTransform = target;

    [Operation] public void SetTargetBounds(Sprite? target) => targetBounds = target;

    [Operation] public void SetTargetAnimator(Animator? target) => targetAnimator = target;

    [Operation] public void SetTargetTrigger(string trigger) => targetTrigger = trigger;

    [Operation] public void SetTargetTappable(Tappable? target) => targetTappable = target;

    [Operation] public void SetParams(Pan? pan) => panComponent = pan;

    [Operation]
    public void ResetTargets()
    {
        targetTransform = null;
        targetBounds = null;
        targetAnimator = null;
        targetTrigger = "";
        targetTappable = null;
    }

    /// <summary>Moves the passengers to the target, lets the camera follow, and triggers the target's animation and tap.</summary>
    /// <param name="target">If given, only moves the passengers there; null uses the targets that were set before.</param>
    [Operation]
    public void MoveToTransform(SceneObject? target = null)
    {
        if (target is not null)
        {
            MovePassengers(target);
            return;
        }
        if (targetTransform.Alive() is { } destination) MovePassengers(destination);
        if (targetBounds.Alive() is { } bounds) panComponent.Alive()?.UpdateBounds(bounds);
        if (targetTrigger.Length > 0) targetAnimator.Alive()?.SetTrigger(targetTrigger);
        targetTappable.Alive()?.Tap();
    }

    /// <summary>Adds an item that was put down in the zone. Each move empties the list, also of those who weren't moved.</summary>
    private void AddIfInside(Draggable item)
    {
        if (item.Get<Collider>() is { } collider && boxCollider?.Bounds.Overlaps(collider.Bounds) == true) OnContactEnter(collider);
    }

    private void MovePassengers(SceneObject target)
    {
        if (boxCollider is null) return;
        var zone = boxCollider.Bounds;
        var offset = target.Position - Object.Position;
        var passengers = overlappingColliders.FindAll(collider => !collider.IsDestroyed && IsPassenger(collider, zone));
        foreach (var passenger in passengers) Move(passenger.Object, offset);
        overlappingColliders.Clear();
        StartRoutine(EnterOtherZones(passengers));
    }

    /// <summary>
    /// Adds the passengers to the zones at their destination. Some touched those before, such as both ends of a ladder, and so don't enter.
    /// This happens one step later, because the same tap may move the passengers of those zones, too, and would take these straight back.
    /// </summary>
    private IEnumerator<Wait> EnterOtherZones(List<Collider> passengers)
    {
        var zones = Scenes.All<MoveOverlappingCharacters>();
        zones.Remove(this);
        foreach (var zone in zones) zone.overlappingColliders.RemoveAll(passengers.Contains);
        yield return Wait.Step;
        foreach (var passenger in passengers)
        {
            if (passenger.Alive()?.Get<Draggable>() is not { } item) continue;
            foreach (var zone in zones) zone.AddIfInside(item);
        }
    }

    /// <summary>
    /// Whether an item or character has to be moved itself. If it is snapped or lies on an item, it moves with that.
    /// If the player drags it, it isn't moved.
    /// </summary>
    private static bool IsPassenger(Collider passenger, Bounds zone) =>
        IsWithin(zone, passenger.Bounds) && passenger.Get<Snappable>() is not { IsSnapped: true }
        && passenger.Get<Draggable>() is not { CanBeDragged: true } && passenger.Object.Parent?.FindAbove<Draggable>() is null;

    private static bool IsWithin(Bounds zone, Bounds passenger) => zone.Contains(passenger.Min) && zone.Contains(passenger.Max);

    private static void Move(SceneObject passenger, Vector3 offset)
    {
        passenger.Position += offset;
        passenger.Get<Base>()?.UpdateZIndex();
        if (passenger.Get<Draggable>() is not { } draggable) return;
        draggable.Stabilize(unmute: false);
        draggable.Fall(); // the floor may be lower there
    }
}
