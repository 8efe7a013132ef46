using System.Numerics;
using Engine;
using Engine.Audio;
using Engine.Objects;
using Engine.Physics;
using Game.App;
using Game.WorldModel.Snapping;

namespace Game.WorldModel;

// Falling and landing.
public sealed partial class Draggable
{
    private const float Hair = 0.3f; // of people, above the box in which they can be touched

    private Routine? falling;
    private Routine? gliding;

    internal Base Its => _base;

    internal Box Shape => boxCollider2D ?? throw new InvalidOperationException($"{Path} needs a box to fall with");

    /// <summary>What a save or a scene has put there stays, however little is seen of it, and so does what was only held. People may hide.</summary>
    internal bool MayHide => _currentState == State.InitialFall || takenOff is not null || Get<ISomebody>() is not null;

    /// <summary>Whether the surface is made for it and wide enough. Nobody stands where her head would be out of the picture.</summary>
    public bool CanLandOnSurface(Surface surface)
    {
        if (Get<ISomebody>() is not null && (surface.RefusesPeople || surface.GetTopEdge() + Shape.RestBounds.Size.Y + Hair > World.GetTopOfTheWorld)) return false;
        var width = MathF.Abs(Shape.RestBounds.Size.X);
        var surfaceWidth = MathF.Abs(surface.GetRightEdge() - surface.GetLeftEdge());
        return width - surfaceWidth <= (Configuration.Instance?.maxDroppedSurfaceDifference ?? 0);
    }

    /// <summary>Whether its lower edge lies within the surface's band.</summary>
    public bool IsInSurface(Surface? surface) => surface?.ReachesTo(_base.GetBottomEdgeCoordinate) == true;

    /// <summary>Keeps all of it inside the world.</summary>
    public void ClampCurrentPosition()
    {
        var limits = PositionLimits.Create(_base);
        var at = _base.TargetPosition;
        _base.TargetPosition = new Vector3(Clamp(at.X, limits.Left, limits.Right), Clamp(at.Y, limits.Lower, limits.Upper), at.Z);

        static float Clamp(float value, float low, float high) => value < low ? low : value > high ? high : value;
    }

    /// <summary>A new fall takes the place of the last: two would pull it to two places, and it would hang between them.</summary>
    private void BeginToFall()
    {
        StopRoutine(falling);
        StopRoutine(gliding);
        falling = StartRoutine(StartFalling());
    }

    /// <summary>Falls to what is below. Every fall takes the same time, whatever its height.</summary>
    public IEnumerator<Wait> StartFalling()
    {
        if (CanBeDragged)
        {
            ResetTrigger(State.Dropped);
            SetCurrentState(State.Falling, shouldAnimate: true, shouldResetTriggers: true);
        }
        yield return Wait.Step;

        if (IsFalling && !LandingPlace.IsOverFloor(this) && FindWhereItLay() is null) ClampCurrentPosition();
        while (IsFalling)
        {
            var began = Time.StepCount;
            if (FindLandingPlace() is not { } place)
            {
                Log.Error($"{Name} - Could not find Floor or Surface to fall to. Here be dragons.");
                yield break;
            }
            OnFallStartEvent.Raise(new Vector3(place.Foot, 0));
            if (!IsFalling) yield break; // a listener took it home

            var (surface, rest, chosen) = (place.Surface, place.Rest, place.Surface.Collider.RestBounds);
            if (surface.Object.FromRest(rest) != GetDragPosition()) yield return gliding = StartRoutine(FallTo(rest, surface));
            if (IsFalling && IsStillThere(surface, chosen))
            {
                StayOn(surface, rest - chosen.Center);
                Land(surface);
                yield break;
            }
            // What was below a second ago may have been carried off since. Then it goes on falling; what was only held waits, if its shelf has just been shut.
            if (Time.StepCount == began) yield return Wait.Step;
        }
    }

    /// <summary>
    /// Where it comes to rest, let go here: the first of these that has a place for it. What finds a free place of its own kind nearby has clicked into that,
    /// and never asks.
    /// </summary>
    private LandingPlace? FindLandingPlace() =>
        FindWhereItLay()
        ?? (onlyFallToFloor || highestNext is not null ? null : LandingPlace.Below(this)?.InSight(this))
        ?? LandingPlace.OnFloor(this, highestNext)?.InSight(this);

    /// <summary>What is put back by a save or a scene lies down where it lay, and so does what was only held.</summary>
    private LandingPlace? FindWhereItLay() =>
        _currentState == State.InitialFall ? LandingPlace.Under(this, targetContainer.Alive())
        : takenOff.Alive() is { } surface ? LandingPlace.StillOn(surface, this)
        : null;

    /// <summary>Goes to another place without a fall, and stands on what is there.</summary>
    public void StepTo(Vector3 place)
    {
        LeaveWhatItLayOn();
        _base.TargetPosition = place;
        LandedSurface = LandingPlace.Under(this, inside: null)?.Surface;
        JoinLandedSurface();
        MindCovers();
    }

    public void Land(Surface targetSurface)
    {
        LandedSurface = targetSurface;
        highestNext = null;
        StartRoutine(ProcessLanding());
    }

    /// <summary>The sound of a small thing that lands: that of the ground, if it has one, else its own.</summary>
    [Operation]
    public void SoundLightLanding() => SoundLanding(LandedSurface.Alive()?.LightSound);

    [Operation]
    public void SoundHeavyLanding() => SoundLanding(LandedSurface.Alive()?.HeavySound);

    private void SoundLanding(Sound? ofGround)
    {
        if (ofGround is not null) sfxPlayer?.PlaySFX(ofGround);
        else sfxPlayer?.PlaySFXClip02();
    }

    /// <param name="rest">Where it will lie on the surface; as that may sway, it is seen elsewhere until then.</param>
    private IEnumerator<Wait> FallTo(Vector2 rest, Surface surface)
    {
        var destination = surface.Object.FromRest(rest);
        // A save has put it back into a basket, which may hang from a hand that never keeps still.
        if (_currentState == State.InitialFall && targetContainer.Alive() is not null) SetPosition(destination);
        var timeLeft = Configuration.Instance?.timeToFall ?? 1; // also when what it falls to runs away
        var snappable = Get<Snappable>();
        var plate = surface.FindAbove<Container>() is { HasFront: false } container ? container : null;
        var hasArrived = false;
        if (snappable is not { IsSnapped: true })
        {
            _base.TurnOffZIndexAutoSort();
            _base.UpdateZIndexForY(destination.Y);
            if (plate is not null) ComeBefore(plate);
        }
        try
        {
            while (IsFalling && Vector2.Distance(GetDragPosition(), destination) > Tolerances.FallDistanceThreshold)
            {
                if (!surface.IsGone) destination = surface.Object.FromRest(rest);
                SetPosition(Vector2.Lerp(GetDragPosition(), destination, timeLeft > Time.Step ? Time.Step / timeLeft : 1));
                timeLeft -= Time.Step;
                yield return Wait.Step;
            }
            hasArrived = IsFalling;
        }
        finally
        {
            // Whatever lies on a plate has its depth from there.
            if (snappable is not { IsSnapped: true } && !(hasArrived && plate.Alive() is not null)) _base.TurnOnZIndexAutoSort();
        }
    }

    /// <summary>An egg falls into the pan, not behind it.</summary>
    private void ComeBefore(Container plate)
    {
        var at = _base.TargetPosition;
        _base.TargetPosition = at with { Z = MathF.Min(at.Z, plate.Object.Position.Z - Tolerances.StepForward) };
    }

    private static bool IsStillThere(Surface surface, Bounds place) =>
        surface.Alive() is { IsActiveAndEnabled: true, Collider.Enabled: true } && IsStillAt(surface, place);

    private static bool IsStillAt(Surface surface, Bounds place) => Vector2.Distance(surface.Collider.RestBounds.Center, place.Center) <= Tolerances.MovingSurface;

    /// <summary>The surface may have moved a little since it was chosen, with the thing or without it.</summary>
    /// <param name="place">Seen from the surface's middle, at rest.</param>
    private void StayOn(Surface surface, Vector2 place) => SetPosition(surface.Object.FromRest(surface.Collider.RestBounds.Center + place));

    private IEnumerator<Wait> ProcessLanding()
    {
        var stateBeforeLanding = _currentState;
        var chosen = LandedSurface?.Collider.RestBounds ?? default;
        var place = (LandedSurface?.Object.ToRest(GetDragPosition()) ?? default) - chosen.Center;
        SetCurrentState(State.Dropped, shouldAnimateOnInitialDrop, shouldResetTriggers: true);
        rigidBody2D?.Kind = BodyKind.Static;
        yield return Wait.Frame;

        rigidBody2D?.Kind = BodyKind.Kinematic;
        if (!(LandedSurface.Alive() is { } landed && IsStillAt(landed, chosen)) && _currentState == State.Dropped)
        {
            // It was taken away in this very moment.
            SetCurrentState(stateBeforeLanding, shouldAnimate: true, shouldResetTriggers: true);
            BeginToFall();
            yield break;
        }
        if (LandedSurface.Alive() is { } swaying) StayOn(swaying, place);
        SwitchOwnSurfaces(true);
        if (stateBeforeLanding == State.InitialFall) OnSpawnedEvent.Raise();
        else OnDroppedEvent.Raise();
        JoinLandedSurface();
        if (_currentState == State.Dropped) SetCurrentState(State.Stable, shouldAnimate: true, shouldResetTriggers: false);
        MindCovers();
        sfxPlayer?.Unmute();
        LandedSurface.Alive()?.Receive(this);
    }

    private void JoinLandedSurface()
    {
        if (LandedSurface is Floor { MakeObjectsChildOfFloor: false }) LeaveWhatItLayOn();
        else MakeDraggableChildOfSurface();
    }

    /// <summary>From now on it moves with what it landed on.</summary>
    private void MakeDraggableChildOfSurface()
    {
        if (LandedSurface.Alive() is not { } surface || surface.Object.IsBelow(Object)) return;
        _base.BaseTransform.SetParent(surface.Object);
        if (surface.FindAbove<Container>() is { } container) PutInto(container);
        else RemoveFromContainer();
    }

    /// <summary>Behind a closed door nobody can take it.</summary>
    private void MindCovers()
    {
        if (Covers.AreShutOver(Object.Parent)) Covers.Update(Object);
    }

    /// <summary>It fell out of a basket or off a shelf without a hand: it must neither travel nor be saved with that any more.</summary>
    private void LeaveWhatItLayOn()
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
