using System.Numerics;
using Engine;
using Engine.Objects;
using Engine.Physics;
using Game.App;

namespace Game.WorldModel;

/// <summary>Where a thing will come to rest: on the surface below, on the floor, or in front of the furniture that it was held before.</summary>
/// <param name="Destination">Where its lower edge goes.</param>
/// <param name="Surface">What it lands on; none when there is nothing below.</param>
/// <param name="IsInFront">It was held before a piece of furniture and comes down at its foot.</param>
internal readonly record struct LandingPlace(Vector2 Destination, Surface? Surface, bool IsInFront)
{
    private const float FloorReach = 75;
    private const int MostHits = 64;

    // Falls are looked up one at a time, on the main thread.
    private static readonly Hit[] hits = new Hit[MostHits];
    private static readonly Collider[] found = new Collider[MostHits];
    private static readonly Collider[] floors = new Collider[1];
    private static readonly List<Collider> blocked = [];

    public static LandingPlace Below(Draggable thing, Base its, Box shape, bool onlyFloors)
    {
        var from = thing.Object.Position.Flat();
        var toFloor = from.Y - (FirstFloor(thing, from, FloorReach) is { } first ? first.Point.Y : 0);
        blocked.Clear();
        Hit? surfaceHit = onlyFloors ? null : FindVessel(thing, shape) ?? FindSurface(thing, from, toFloor);

        var place = FurnitureInFront(its, shape) is { } furniture ? AtTheFootOf(furniture, shape, from.X) : OnTheFloor(thing, shape, from, toFloor);
        if (surfaceHit is { } hit && hit.Point.Y >= place.Destination.Y) place = new LandingPlace(hit.Collider!.Object.ToRest(hit.Point), hit.Collider.Get<Surface>(), false);
        if (place.Surface is not { } surface) return place;

        if (surfaceHit is not null || surface is Floor { MakeObjectsChildOfFloor: true }) place = place.FittedInto(surface, shape, its);
        return place with { Destination = place.Destination with { Y = MathF.Max(place.Destination.Y, World.GetBottomBelow(from.Y)) } };
    }

    /// <summary>The same, but no higher than this, as far as the floor reaches.</summary>
    public LandingPlace Forward(float highest) =>
        Destination.Y <= highest ? this : this with { Destination = Destination with { Y = MathF.Min(Destination.Y, MathF.Max(highest, World.GetBottomBelow(Destination.Y))) } };

    /// <summary>Where it is, if this surface is still under it.</summary>
    public static LandingPlace? On(Surface surface, Box shape)
    {
        var foot = FootOf(shape);
        return surface.Collider.Contains(surface.Object.FromRest(foot)) ? new LandingPlace(foot, surface, false) : null;
    }

    /// <summary>
    /// What a thing already rests on; of several, the one that it would have fallen to at just this height. Laid somewhere within the band of a table,
    /// it lies on the table, and not on the floor or the bed behind.
    /// </summary>
    /// <param name="inside">The container that it lies in. Without one it lies in none, whatever stands before it.</param>
    public static LandingPlace? Under(Draggable thing, Box shape, Container? inside)
    {
        var foot = FootOf(shape);
        var count = Space.TouchingBox(foot, new Vector2(2 * Tolerances.SavedOnTheMove), found, World.SurfaceLayerMask | World.FloorLayerMask);
        Surface? best = null;
        var leastMiss = float.PositiveInfinity;
        foreach (var collider in found.AsSpan(0, count))
        {
            if (!collider.Contains(collider.Object.FromRest(foot))) continue;
            if (SurfaceOf(collider, thing, inside) is not { } surface) continue;
            var miss = MathF.Abs(surface.GetTopEdge() + (Configuration.Instance?.baseDestinationOffset ?? 0) - foot.Y);
            if ((surface is Floor && miss > Tolerances.FloorLine) || !thing.IsInSurface(surface)) miss += FloorReach;
            else if (surface is not Floor) miss = MathF.Min(miss, Tolerances.Sum); // laid there by hand: any other height is as good, and what is in front comes first
            if (miss < leastMiss) (best, leastMiss) = (surface, miss);
        }
        best ??= Nearby(thing, foot, inside);
        if (best is null) return null;
        // A shelf may have been on its way when the room was saved: what hung over it then comes down on it.
        return new LandingPlace(foot with { Y = MathF.Min(foot.Y, best.GetTopEdge()) }, best, false);
    }

    private static Vector2 FootOf(Box shape) => new(shape.RestBounds.Center.X, shape.RestBounds.Min.Y);

    /// <summary>
    /// A boat rocks, a shelf still swung when something was put on it: the deck may be a little above or below the place where the thing lay.
    /// </summary>
    private static Surface? Nearby(Draggable thing, Vector2 foot, Container? inside)
    {
        Surface? best = null;
        var leastMiss = float.PositiveInfinity;
        var count = Space.TouchingBox(foot, new Vector2(2 * Tolerances.SavedOnTheMove), found, World.SurfaceLayerMask);
        for (var i = 0; i < count; i++)
        {
            var collider = found[i];
            if (inside is null && !collider.Object.IsSwaying) continue;
            if (SurfaceOf(collider, thing, inside) is not { } surface) continue;
            var miss = MathF.Abs(collider.RestBounds.Center.Y - foot.Y);
            if (miss < leastMiss) (best, leastMiss) = (surface, miss);
        }
        return best;
    }

    /// <summary>The surface that a collider is, unless the thing carries it itself or lies in another container.</summary>
    private static Surface? SurfaceOf(Collider collider, Draggable thing, Container? inside) =>
        !collider.Object.IsBelow(thing.Object) && collider.Get<Surface>() is { } surface && surface.FindAbove<Container>() == inside ? surface : null;

    /// <summary>While a room is built, closed doors stand open for what lies behind them. Nothing else may fall in.</summary>
    private static bool IsShutAway(Collider collider, Draggable thing) => Covers.AreShutOver(collider.Object) && !Covers.AreShutOver(thing.Object.Parent);

    /// <summary>Whether its middle would be behind something that stands nearer to the viewer.</summary>
    public bool IsOutOfSight(Box shape)
    {
        if (Surface is not Floor) return false;
        var count = Space.TouchingBox(Destination + new Vector2(0, shape.RestBounds.Size.Y / 2), new Vector2(Tolerances.FloorLine), found);
        foreach (var collider in found.AsSpan(0, count))
            if (!collider.Object.IsBelow(shape.Object) && collider.RestBounds.Min.Y < Destination.Y && collider.Get<Base>() is not null) return true;
        return false;
    }

    /// <summary>Whether there is ground below at all. A hand may hold a thing out over the edge of the world.</summary>
    public static bool IsOverFloor(Draggable thing) => FirstFloor(thing, thing.GetDragPosition(), FloorReach) is not null;

    private static Hit? FirstFloor(Draggable thing, Vector2 from, float length)
    {
        var count = Space.Ray(from, -Vector2.UnitY, length, hits, World.FloorLayerMask);
        for (var i = 0; i < count; i++)
            if (!hits[i].Collider!.Object.IsBelow(thing.Object)) return hits[i];
        return null;
    }

    /// <summary>The plate, pan, basket, oven or bath that the thing is held before. It would fall in front of it, where nobody wants it.</summary>
    private static Hit? FindVessel(Draggable thing, Box shape)
    {
        var foot = new Vector2(shape.Bounds.Center.X, shape.Bounds.Min.Y);
        var count = Space.Touching(shape, found, World.SurfaceLayerMask);
        foreach (var collider in found.AsSpan(0, count))
        {
            if (collider.Get<Surface>() is not { } vessel || !vessel.TakesFromBefore(foot) || collider.Object.IsBelow(thing.Object) || !thing.CanLandOnSurface(vessel)) continue;
            if (thing.Get<ISomebody>() is not null && vessel.FindAbove<Draggable>() is not null) continue; // she stands behind the basket, not in it
            if (IsShutAway(collider, thing)) continue;
            return new Hit(collider, vessel.Object.FromRest(foot with { Y = vessel.GetTopEdge() }), Vector2.UnitY, 0);
        }
        return null;
    }

    /// <summary>The nearest surface below that is wide enough. Furniture whose surfaces are too narrow is remembered: the thing may have to go in front of it.</summary>
    private static Hit? FindSurface(Draggable thing, Vector2 from, float toFloor)
    {
        var count = Space.Ray(from, -Vector2.UnitY, toFloor, hits, World.SurfaceLayerMask);
        if (count == 0) count = Space.Ray(from, -Vector2.UnitY, from.Y - World.GetBottomBelow(from.Y), hits, World.SurfaceLayerMask);
        for (var i = 0; i < count; i++)
        {
            var collider = hits[i].Collider!;
            // Neither its own top nor that of anything it carries.
            if (collider.Object.IsBelow(thing.Object)) continue;
            if (IsShutAway(collider, thing)) continue;
            if (collider.Get<Surface>() is { } surface && thing.CanLandOnSurface(surface))
            {
                blocked.Clear();
                return hits[i];
            }
            if (collider.FindAbove<Base>()?.Get<Collider>() is { } body) blocked.Add(body);
        }
        return null;
    }

    /// <summary>Of the furniture that the thing is held before, the piece nearest to the viewer.</summary>
    private static Collider? FurnitureInFront(Base its, Box shape)
    {
        Collider? nearest = null;
        var count = Space.Touching(shape, found);
        for (var i = 0; i < count; i++) Consider(found[i]);
        foreach (var collider in blocked) Consider(collider);
        return nearest;

        void Consider(Collider candidate)
        {
            if (candidate.Object.IsBelow(its.Object) || candidate.Get<Floor>() is not null) return;
            if (candidate.RestBounds.Min.Y >= shape.RestBounds.Min.Y || candidate.RestBounds.Min.Y >= (nearest?.RestBounds.Min.Y ?? float.PositiveInfinity)) return;
            // Among many cups hardly anything is in the way: that is told sooner than what it stands on.
            if (!IsInTheWay(candidate.Object) && !WouldHide(candidate)) return;
            if (FloorUnder(candidate) is { } floor && floor.Bounds.Min.Y < its.GetBottomEdgeCoordinate) nearest = candidate;
        }

        // A hat that was pushed off a head must not vanish behind her. People may stand behind one another.
        bool WouldHide(Collider candidate) => candidate.Get<ISomebody>() is not null && its.Get<ISomebody>() is null;
    }

    private static LandingPlace AtTheFootOf(Collider furniture, Box shape, float x)
    {
        var foot = FootOfFixed(furniture) ?? furniture.RestBounds.Min.Y;
        var destination = new Vector2(x, foot + (Configuration.Instance?.baseDestinationOffset ?? 0));
        StepBeforeAll(shape, ref destination);
        return new LandingPlace(destination, FloorUnder(furniture)?.Get<Floor>(), true);
    }

    private static LandingPlace OnTheFloor(Draggable thing, Box shape, Vector2 from, float toFloor)
    {
        if (FirstFloor(thing, from, toFloor) is not { } floor)
        {
            Log.Error($"{thing.Name} - Could not find Floor or Surface to fall to. Here be dragons.");
            return default;
        }
        var destination = floor.Point;
        StepBeforeAll(shape, ref destination);
        return new LandingPlace(destination, floor.Collider!.Get<Floor>(), false);
    }

    /// <summary>Lowers the place until it lies before all furniture that stands there. False if there is none.</summary>
    public static bool StepBeforeAll(Box shape, ref Vector2 destination)
    {
        var (start, bottom) = (destination.Y, World.GetBottomBelow(destination.Y));
        while (destination.Y > bottom && StepBefore(shape, ref destination)) { }
        return destination.Y < start;
    }

    private static bool StepBefore(Box shape, ref Vector2 destination)
    {
        var lowest = destination.Y;
        var count = Space.TouchingBox(destination, new Vector2(shape.Size.X, Tolerances.FloorLine), found);
        for (var i = 0; i < count; i++)
            if (!found[i].Object.IsBelow(shape.Object) && FootOfFixed(found[i]) is { } foot) lowest = MathF.Min(lowest, foot);
        var hasMoved = lowest < destination.Y;
        destination.Y = lowest;
        return hasMoved;
    }

    /// <summary>The lower edge of a piece of furniture that nobody can move; nothing for all else.</summary>
    private static float? FootOfFixed(Collider collider) =>
        collider.Get<Base>() is { } its && collider.Get<Draggable>() is null && IsInTheWay(collider.Object) ? its.GetBottomEdgeCoordinate : null;

    /// <summary>Whatever can carry something is in the way; so is furniture on which nothing can stand.</summary>
    public static bool IsInTheWay(SceneObject thing) => thing.Get<Obstacle>() is not null || thing.FindBelow<Surface>(inactiveToo: true) is not null;

    private static Collider? FloorUnder(Collider collider) => Space.Touching(collider, floors, World.FloorLayerMask) > 0 ? floors[0] : null;

    /// <summary>Moved sideways until no end hangs over, or both do alike. Nothing leaves the room for that.</summary>
    private LandingPlace FittedInto(Surface surface, Box shape, Base its)
    {
        var move = Destination.X - its.TargetPosition.X;
        var (toLeft, toRight) = (surface.GetLeftEdge() - shape.Bounds.Min.X - move, surface.GetRightEdge() - shape.Bounds.Max.X - move);
        var shift = toLeft > toRight ? (toLeft + toRight) / 2 : Math.Clamp(0, toLeft, toRight);
        var limits = PositionLimits.Create(its);
        return this with { Destination = Destination with { X = MathF.Max(limits.Left, MathF.Min(limits.Right, Destination.X + shift)) } };
    }
}
