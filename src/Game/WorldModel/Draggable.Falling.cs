using System.Numerics;
using Engine;
using Engine.Audio;
using Engine.Objects;
using Engine.Physics;
using Game.App;
using Game.App.Audio;
using Game.WorldModel.Snapping;

namespace Game.WorldModel;

// Falling and landing.
public sealed partial class Draggable
{
    internal const float HairHeight = 0.3f; // height of a character's hair above its collider

    private Routine? fallRoutine;
    private Routine? glideRoutine;

    internal Base Base => _base;

    internal Box Shape => boxCollider2D ?? throw new InvalidOperationException($"{Path} needs a box to fall with");

    /// <summary>The item's position at its lower edge, without running animations.</summary>
    internal Vector2 Foot => new(_base.BaseTransform.RestPosition.X, _base.GetBottomEdgeCoordinate);

    /// <summary>
    /// Whether the item may land on this surface where others hide it: if a save or a scene put it there,
    /// if it was held without being moved, or if it is a character that lands in a container, such as a bed.
    /// </summary>
    internal bool CanBeHiddenOn(Surface surface) =>
        _currentState == State.InitialFall || surfaceBeforePickUp is not null
            || (Get<ICharacter>() is not null && surface.FindAbove<Container>() is not null);

    /// <summary>Whether the surface accepts the item and is wide enough. A character's head has to be inside the world, too.</summary>
    public bool CanLandOnSurface(Surface surface)
    {
        if (Get<ICharacter>() is not null
            && (surface.RefusesCharacters || surface.GetTopEdge() + Shape.RestBounds.Size.Y + HairHeight > World.GetTopOfTheWorld))
            return false;
        var width = MathF.Abs(Shape.RestBounds.Size.X);
        var surfaceWidth = MathF.Abs(surface.GetRightEdge() - surface.GetLeftEdge());
        return width - surfaceWidth <= (Configuration.Instance?.maxDroppedSurfaceDifference ?? 0);
    }

    /// <summary>Whether the item's lower edge lies between the surface's upper and lower edge.</summary>
    public bool IsInSurface(Surface? surface) => surface?.ReachesTo(Foot) == true;

    /// <summary>Moves the item so that all of it is inside the world.</summary>
    public void ClampCurrentPosition()
    {
        var limits = PositionLimits.Create(_base);
        var position = _base.TargetPosition;
        _base.TargetPosition = new Vector3(
            Clamp(position.X, limits.Left, limits.Right), Clamp(position.Y, limits.Lower, limits.Upper), position.Z);

        // Math.Clamp would throw an exception for an item that is larger than the world.
        static float Clamp(float value, float low, float high) => value < low ? low : value > high ? high : value;
    }

    /// <summary>Starts a fall and stops the previous one. Two falls at once would move the item in two directions.</summary>
    private void BeginToFall()
    {
        StopRoutine(fallRoutine);
        StopRoutine(glideRoutine);
        fallRoutine = StartRoutine(StartFalling());
    }

    /// <summary>Lets the item fall until it has landed.</summary>
    public IEnumerator<Wait> StartFalling()
    {
        if (CanBeDragged)
        {
            ResetTrigger(State.Dropped);
            SetCurrentState(State.Falling, shouldAnimate: true, shouldResetTriggers: true);
        }
        yield return Wait.Step;

        if (IsFalling && !LandingPlaceFinder.IsOverFloor(this) && FindPreviousPlace() is null) ClampCurrentPosition();
        while (IsFalling)
        {
            var startStep = Time.StepCount;
            if (FindLandingPlace() is not { } place)
            {
                Log.Error($"{Name} - Could not find Floor or Surface to fall to. Here be dragons.");
                yield break;
            }
            OnFallStartEvent.Raise(new Vector3(place.Foot, 0));
            if (!IsFalling) yield break; // a listener has snapped the item to a point

            var surface = place.Surface;
            var landingPosition = place.ItemPosition;
            var surfaceBounds = surface.Collider.RestBounds;
            if (surface.Object.FromRest(landingPosition) != GetDragPosition())
                yield return glideRoutine = StartRoutine(FallTo(landingPosition, surface));
            else if (surface.FindAbove<Container>() is not null) _base.TurnOffZIndexAutoSort(); // or a pan would hide it for a frame
            if (IsFalling && IsStillThere(surface, surfaceBounds))
            {
                StayOn(surface, landingPosition - surfaceBounds.Center);
                Land(surface);
                yield break;
            }
            // The surface has been moved away or closed, so the item has to land elsewhere.
            // If the item was already in its place, no time has passed, and without a wait this loop would never end.
            if (Time.StepCount == startStep) yield return Wait.Step;
        }
    }

    /// <summary>
    /// Returns where the item lands if it is dropped here: the first of these places that exists.
    /// Not called for items that have snapped to a point.
    /// </summary>
    private LandingPlace? FindLandingPlace() => FindPreviousPlace() ?? FindPlaceBelow() ?? FindPlaceOnFloor();

    /// <summary>
    /// Returns the place where the item lay before if a save or a scene put it there,
    /// or if it was held without being moved. Otherwise null.
    /// </summary>
    private LandingPlace? FindPreviousPlace() =>
        _currentState == State.InitialFall ? LandingPlaceFinder.FindCurrent(this, targetContainer.Alive())
        : surfaceBeforePickUp.Alive() is { } surface ? LandingPlaceFinder.FindOnSameSurface(surface, this)
        : null;

    /// <summary>
    /// Returns the place in a vessel or on the next surface below, moved so that the item is visible.
    /// Null if there is no room for that, or if the item has to fall to the floor.
    /// </summary>
    private LandingPlace? FindPlaceBelow() =>
        onlyFallToFloor || maxHeightOfNextFall is not null ? null : LandingPlaceFinder.FindBelow(this)?.MoveIntoView(this);

    private LandingPlace? FindPlaceOnFloor() => LandingPlaceFinder.FindOnFloor(this, maxHeightOfNextFall)?.MoveIntoView(this);

    /// <summary>Moves the item without a fall, and attaches it to the surface at the new position.</summary>
    public void MoveWithoutFall(Vector3 position)
    {
        DetachFromSurface();
        _base.TargetPosition = position;
        LandedSurface = LandingPlaceFinder.FindCurrent(this, container: null)?.Surface;
        JoinLandedSurface();
        ApplyCovers();
    }

    /// <summary>Puts a new item on the surface over which it was created, and into the container around that.</summary>
    public void SetInitialSurface(Surface surface)
    {
        // Before the place is computed, since a character may hold the surface in a moving hand.
        _base.BaseTransform.SetParent(surface.Object);
        SetPosition(surface.Object.FromRest(LandingPlace.CreateOn(surface, this, Foot).ItemPosition));
        LandedSurface = surface;
        MakeDraggableChildOfSurface();
    }

    public void Land(Surface targetSurface)
    {
        LandedSurface = targetSurface;
        maxHeightOfNextFall = null;
        StartRoutine(ProcessLanding());
    }

    /// <summary>Plays the landing sound of a light item: that of the surface if it has one, otherwise the item's own.</summary>
    [Operation]
    public void SoundLightLanding() => PlayLandingSound(LandedSurface.Alive()?.LightSound);

    [Operation]
    public void SoundHeavyLanding() => PlayLandingSound(LandedSurface.Alive()?.HeavySound);

    private void PlayLandingSound(Sound? surfaceSound)
    {
        if (surfaceSound is null || (isSoft && LandedSurface is Floor)) sfxPlayer?.PlaySFXClip02();
        // A trampoline is still heard when the character on it begins to cheer.
        else if (sfxPlayer is { isMuted: false }) AudioSourcePool.Instance?.GetNextAvailable().Play(surfaceSound);
    }

    /// <param name="landingPosition">Landing position without the surface's animation, which is added at every step.</param>
    private IEnumerator<Wait> FallTo(Vector2 landingPosition, Surface surface)
    {
        var destination = surface.Object.FromRest(landingPosition);
        // Restored contents of a container don't fall, since a character may hold the container in a moving hand.
        if (_currentState == State.InitialFall && targetContainer.Alive() is not null) SetPosition(destination);
        var timeLeft = Configuration.Instance?.timeToFall ?? 1; // limits the fall even if the surface moves away
        var snappable = Get<Snappable>();
        var container = surface.FindAbove<Container>();
        var hasArrived = false;
        if (snappable is not { IsSnapped: true })
        {
            _base.TurnOffZIndexAutoSort();
            _base.UpdateZIndexForY(destination.Y);
            if (container is not null) DrawInFrontOf(container);
        }
        try
        {
            while (IsFalling && Vector2.Distance(GetDragPosition(), destination) > Tolerances.FallDistanceThreshold)
            {
                if (!surface.IsDestroyed) destination = surface.Object.FromRest(landingPosition);
                SetPosition(Vector2.Lerp(GetDragPosition(), destination, timeLeft > Time.Step ? Time.Step / timeLeft : 1));
                timeLeft -= Time.Step;
                yield return Wait.Step;
            }
            hasArrived = IsFalling;
        }
        finally
        {
            // An item that has landed on a plate or in a basket takes its depth from that.
            if (snappable is not { IsSnapped: true } && !(hasArrived && container.Alive() is not null)) _base.TurnOnZIndexAutoSort();
        }
    }

    /// <summary>Draws a falling item in front of the plate or basket in which it will land.</summary>
    private void DrawInFrontOf(Container container)
    {
        var position = _base.TargetPosition;
        _base.TargetPosition = position with { Z = MathF.Min(position.Z, container.Object.Position.Z - Tolerances.StepForward) };
    }

    private static bool IsStillThere(Surface surface, Bounds previousBounds) =>
        surface.Alive() is { IsActiveAndEnabled: true, Collider.Enabled: true } && IsStillAt(surface, previousBounds);

    private static bool IsStillAt(Surface surface, Bounds previousBounds) =>
        Vector2.Distance(surface.Collider.RestBounds.Center, previousBounds.Center) <= Tolerances.MovingSurface;

    /// <summary>Moves the item along with its surface, which may have moved a little since it was chosen.</summary>
    /// <param name="offset">Position relative to the surface's centre, without the surface's animation.</param>
    private void StayOn(Surface surface, Vector2 offset) =>
        SetPosition(surface.Object.FromRest(surface.Collider.RestBounds.Center + offset));

    private IEnumerator<Wait> ProcessLanding()
    {
        var stateBeforeLanding = _currentState;
        var surfaceBounds = LandedSurface?.Collider.RestBounds ?? default;
        var offset = (LandedSurface?.Object.ToRest(GetDragPosition()) ?? default) - surfaceBounds.Center;
        SetCurrentState(State.Dropped, shouldAnimateOnInitialDrop, shouldResetTriggers: true);
        rigidBody2D?.Kind = BodyKind.Static;
        yield return Wait.Frame;

        rigidBody2D?.Kind = BodyKind.Kinematic;
        if (!(LandedSurface.Alive() is { } surface && IsStillAt(surface, surfaceBounds)) && _currentState == State.Dropped)
        {
            // The surface was taken away during the landing.
            SetCurrentState(stateBeforeLanding, shouldAnimate: true, shouldResetTriggers: true);
            BeginToFall();
            yield break;
        }
        if (LandedSurface.Alive() is { } currentSurface) StayOn(currentSurface, offset);
        SetOwnSurfacesEnabled(true);
        if (stateBeforeLanding == State.InitialFall) OnSpawnedEvent.Raise();
        else OnDroppedEvent.Raise();
        JoinLandedSurface();
        if (_currentState == State.Dropped) SetCurrentState(State.Stable, shouldAnimate: true, shouldResetTriggers: false);
        ApplyCovers();
        sfxPlayer?.Unmute();
        LandedSurface.Alive()?.OnItemLanded(this);
    }

    private void JoinLandedSurface()
    {
        if (LandedSurface is Floor { MakeObjectsChildOfFloor: false }) DetachFromSurface();
        else MakeDraggableChildOfSurface();
    }

    /// <summary>Makes the item a child of its surface, so that it moves with it, and puts it into the container around that.</summary>
    private void MakeDraggableChildOfSurface()
    {
        if (LandedSurface.Alive() is not { } surface || surface.Object.IsBelow(Object)) return;
        _base.BaseTransform.SetParent(surface.Object);
        if (surface.FindAbove<Container>() is { } container) PutInto(container);
        else RemoveFromContainer();
    }

    /// <summary>Makes the item unusable if it lies behind a closed door.</summary>
    private void ApplyCovers()
    {
        if (Covers.IsCovered(Object.Parent)) Covers.Update(Object);
    }

    /// <summary>Detaches the item from its surface and its container, so that it is neither moved nor saved with them.</summary>
    private void DetachFromSurface()
    {
        _base.BaseTransform.SetParent(null);
        RemoveFromContainer();
    }

    private void PutInto(Container container)
    {
        if (targetContainer != container) RemoveFromContainer();
        container.OnDraggablePlacedInsideContainer(this);
        targetContainer = container;
        _base.TurnOffZIndexAutoSort();
    }
}
