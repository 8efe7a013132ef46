using System.Numerics;
using Engine.Objects;
using Engine.Physics;
using Game.App;
using Game.WorldModel.Snapping;

namespace Game.WorldModel;

/// <summary>A place where a thing could come to rest, let go where it is. <see cref="Draggable.FindLandingPlace"/> says which one counts.</summary>
/// <param name="Surface">What it would lie on.</param>
/// <param name="Foot">Where its lower edge meets that.</param>
/// <param name="Rest">Where the thing itself would be.</param>
internal readonly record struct LandingPlace(Surface Surface, Vector2 Foot, Vector2 Rest)
{
    private const float FloorReach = 75;

    // Falls are looked up one at a time, on the main thread.
    private static readonly Hit[] hits = new Hit[64];
    private static readonly Collider[] found = new Collider[64];

    /// <summary>Less than nothing: things rest a little below the upper edge of what they stand on.</summary>
    private static float Sinking => Configuration.Instance?.baseDestinationOffset ?? 0;

    /// <summary>How high its foot is seen there: the surface may sway.</summary>
    private float Height => Surface.Object.FromRest(Foot).Y;

    /// <summary>Where it is, if this surface is still under it.</summary>
    public static LandingPlace? StillOn(Surface surface, Draggable thing)
    {
        var foot = FootOf(thing);
        return surface.Collider.Contains(surface.Object.FromRest(foot)) ? On(surface, thing, foot) : null;
    }

    /// <summary>
    /// What a thing already rests on; of several, the one that it would have fallen to at just this height. Laid somewhere within the band of a table,
    /// it lies on the table, and not on the floor or the bed behind.
    /// </summary>
    /// <param name="inside">The container that it lies in. Without one it lies in none, whatever stands before it.</param>
    public static LandingPlace? Under(Draggable thing, Container? inside)
    {
        var foot = FootOf(thing);
        var near = SurfacesOf(TouchingBox(foot, new Vector2(2 * Tolerances.SavedOnTheMove), World.SurfaceLayerMask | World.FloorLayerMask))
            .Where(surface => !surface.Object.IsBelow(thing.Object) && surface.FindAbove<Container>() == inside).ToList();
        var best = near.Where(surface => surface.Collider.Contains(surface.Object.FromRest(foot))).MinBy(Miss)
            // A boat rocks, a shelf still swung when something was put on it: the deck may be a little above or below the place where the thing lay.
            ?? near.Where(surface => surface is not Floor && (inside is not null || surface.Object.IsSwaying)).MinBy(surface => MathF.Abs(surface.Collider.RestBounds.Center.Y - foot.Y));
        // A shelf may have been on its way when the room was saved: what hung over it then comes down on it.
        return best is null ? null : On(best, thing, foot with { Y = MathF.Min(foot.Y, best.GetTopEdge()) });

        float Miss(Surface surface)
        {
            var miss = MathF.Abs(surface.GetTopEdge() + Sinking - foot.Y);
            if ((surface is Floor && miss > Tolerances.FloorLine) || !thing.IsInSurface(surface)) return miss + FloorReach;
            return surface is Floor ? miss : MathF.Min(miss, Tolerances.Sum); // laid there by hand: any other height is as good, and what is in front comes first
        }
    }

    /// <summary>In the vessel that it is held before, or else on the next surface below that has room for it; but on the floor, if that comes first.</summary>
    public static LandingPlace? Below(Draggable thing)
    {
        var below = SurfacesBelow(thing);
        var surface = InVessel(thing) ?? OnFirstWithRoom(thing, below);
        var tooNarrow = surface is null ? below.Select(static hit => hit.Collider!.FindAbove<Base>()?.Get<Collider>()).OfType<Collider>() : [];
        var floor = OnFloor(thing, before: tooNarrow, mayHangOver: surface is null);
        return surface?.Height < floor?.Height ? floor : surface?.NearBrim(thing) ?? floor;
    }

    /// <summary>On the floor, before all furniture that stands there, and at the foot of what it is held before.</summary>
    /// <param name="highest">It comes forward until it stands no higher than this, as far as the floor reaches.</param>
    /// <param name="before">Furniture that is in its way as well.</param>
    /// <param name="mayHangOver">Beyond the end of the floor: another one goes on there, or a wall.</param>
    public static LandingPlace? OnFloor(Draggable thing, float? highest = null, IEnumerable<Collider>? before = null, bool mayHangOver = true)
    {
        var at = thing.Object.Position.Flat();
        var furniture = FurnitureInFront(thing, before ?? []);
        var ground = furniture is null ? FirstFloor(thing) : AtFootOf(furniture, thing);
        if (ground?.Collider?.Get<Floor>() is not { } floor) return null;

        var foot = ground.Value.Point;
        StepBeforeAll(thing.Shape, ref foot);
        foot.Y = MathF.Max(foot.Y, World.GetBottomBelow(at.Y));
        if (foot.Y > highest) foot.Y = MathF.Min(foot.Y, MathF.Max(highest.Value, World.GetBottomBelow(foot.Y)));
        if (!mayHangOver || floor.MakeObjectsChildOfFloor) foot.X = FitInto(floor, thing, foot.X);
        return furniture is null ? On(floor, thing, foot) : new LandingPlace(floor, foot, Lowered(floor, thing, foot));
    }

    /// <summary>Whether there is ground below at all. A hand may hold a thing out over the edge of the world.</summary>
    public static bool IsOverFloor(Draggable thing) => FirstFloor(thing) is not null;

    /// <summary>
    /// What else lies there must not hide it: it comes down just before that, as far as there is room, and beside what sits in a place of its own,
    /// which is drawn in front of all that lies there. Where that leaves no room, as on a chair that is taken, there is no place for it,
    /// nor on a sill behind somebody.
    /// </summary>
    public LandingPlace? InSight(Draggable thing)
    {
        if (thing.MayHide) return this;
        if (BesideAllThatSits(thing) is not { } place) return null;
        var toFoot = thing.Its.BottomEdgeOffset;
        var (foot, edge) = (place.Y - toFoot, Surface.GetBottomEdge());
        var lowest = Surface is Floor ? MathF.Max(edge, World.GetBottomBelow(foot)) : edge + Tolerances.FallDistanceThreshold; // before what the room has on its shelves
        var bounds = BoundsAt(thing, place);
        foreach (var other in FindWhatHides(thing, bounds))
        {
            if (Sits(other)) continue;
            if (StandsBefore(other, lowest) && Hides(other.RestBounds, bounds, Tolerances.MostHidden)) return null;
            if (other.RestBounds.Min.Y <= foot + Tolerances.FallDistanceThreshold) foot = other.RestBounds.Min.Y - Tolerances.StepForward;
        }
        var before = place with { Y = MathF.Max(foot, lowest) };
        if (before.Y >= place.Y - toFoot) return this with { Rest = place };
        if (Surface is Floor && StepBeforeAll(thing.Shape, ref before)) before.Y = MathF.Max(before.Y - Tolerances.StepForward, lowest); // somebody may stand behind a basket
        return this with { Rest = before with { Y = before.Y + toFoot } };
    }

    /// <summary>Whether its middle would be behind something that stands nearer to the viewer.</summary>
    public bool IsOutOfSight(Box shape)
    {
        var foot = Foot;
        return Surface is Floor && TouchingBox(foot + new Vector2(0, shape.RestBounds.Size.Y / 2), new Vector2(Tolerances.FloorLine))
            .Any(other => !other.Object.IsBelow(shape.Object) && other.RestBounds.Min.Y < foot.Y && other.Get<Base>() is not null);
    }

    /// <summary>Lowers the place until it lies before all furniture that stands there. False if there is none.</summary>
    public static bool StepBeforeAll(Box shape, ref Vector2 destination)
    {
        var (start, last, bottom) = (destination.Y, float.PositiveInfinity, World.GetBottomBelow(destination.Y));
        while (destination.Y > bottom && destination.Y < last)
        {
            last = destination.Y;
            foreach (var other in TouchingBox(destination, new Vector2(shape.Size.X, Tolerances.FloorLine)))
                if (!other.Object.IsBelow(shape.Object) && FootOfFixed(other) is { } foot) destination.Y = MathF.Min(destination.Y, foot);
        }
        return destination.Y < start;
    }

    /// <summary>Whatever can carry something is in the way; so is furniture on which nothing can stand.</summary>
    public static bool IsInTheWay(SceneObject thing) => thing.Get<Obstacle>() is not null || thing.FindBelow<Surface>(inactiveToo: true) is not null;

    /// <summary>Within the surface's band it stays where it is; or else it comes to rest a little below the upper edge.</summary>
    /// <param name="held">Where it is now, as the surface knows places; its own place at rest, if left out.</param>
    private static LandingPlace On(Surface surface, Draggable thing, Vector2 foot, Vector2? held = null)
    {
        var place = held ?? thing.Its.BaseTransform.RestPosition;
        return new LandingPlace(surface, foot, surface.ReachesTo(place.Y - thing.Its.BottomEdgeOffset) ? place : Lowered(surface, thing, foot));
    }

    private static Vector2 Lowered(Surface surface, Draggable thing, Vector2 foot)
    {
        var (y, lowest) = (foot.Y + Sinking, surface.GetBottomEdge());
        if (surface is not Floor) y = MathF.Max(y, lowest + Tolerances.Edge);
        else if (y < lowest || thing.Its.GetBottomEdgeCoordinate < lowest) y = lowest; // held below the ground, it rises no further than it must
        return foot with { Y = y + thing.Its.BottomEdgeOffset };
    }

    private static Vector2 FootOf(Draggable thing) => new(thing.Shape.RestBounds.Center.X, thing.Shape.RestBounds.Min.Y);

    /// <summary>The plate, pan, basket, oven or bath that the thing is held before. It would fall in front of it, where nobody wants it.</summary>
    private static LandingPlace? InVessel(Draggable thing)
    {
        var seen = new Vector2(thing.Shape.Bounds.Center.X, thing.Shape.Bounds.Min.Y);
        var vessel = SurfacesOf(Touching(thing.Shape, World.SurfaceLayerMask))
            .FirstOrDefault(surface => surface.TakesFromBefore(surface.Object.ToRest(seen)) && CanReach(thing, surface.Collider) && thing.CanLandOnSurface(surface) && !StandsBehind(surface));
        return vessel is null ? null : FittedInto(vessel, thing, vessel.Object.ToRest(seen) with { Y = vessel.GetTopEdge() });

        // She may be put into a basket from above, but let go before it she stands behind it.
        bool StandsBehind(Surface surface) => thing.Get<ISomebody>() is not null && surface.FindAbove<Draggable>() is not null;
    }

    /// <summary>However deep a little thing is let go in a box, it comes to lie near the brim. Further down nobody would find it behind the front.</summary>
    private LandingPlace NearBrim(Draggable thing)
    {
        if (thing.Shape.RestBounds.Size.Y > Tolerances.Little || Surface.FindAbove<Container>()?.Brim is not { } brim) return this;
        var foot = new Vector2(FitInto(brim, thing, Rest.X), brim.GetTopEdge());
        return new LandingPlace(brim, foot, Lowered(brim, thing, foot));
    }

    private static LandingPlace? OnFirstWithRoom(Draggable thing, List<Hit> below)
    {
        foreach (var hit in below)
            if (hit.Collider!.Get<Surface>() is { } surface && thing.CanLandOnSurface(surface)) return FittedInto(surface, thing, surface.Object.ToRest(hit.Point));
        return null;
    }

    /// <summary>Down to the floor, or to the lower end of the picture if there are none: what stands in front may be lower than the floor behind it.</summary>
    private static List<Hit> SurfacesBelow(Draggable thing)
    {
        var height = thing.Object.Position.Y;
        var below = Down(height - (FirstFloor(thing)?.Point.Y ?? 0));
        if (below.Length == 0) below = Down(height - World.GetBottomBelow(height));
        return [.. below.Where(hit => CanReach(thing, hit.Collider!))];

        Hit[] Down(float length) => Array.FindAll(RayDown(thing, length, World.SurfaceLayerMask), static hit => hit.Collider!.Get<Surface>() is not { IsBrim: true });
    }

    /// <summary>Neither its own top nor that of anything it carries. While a room is built, closed doors stand open for what lies behind them; nothing else may fall in.</summary>
    private static bool CanReach(Draggable thing, Collider collider) =>
        !collider.Object.IsBelow(thing.Object) && (!Covers.AreShutOver(collider.Object) || Covers.AreShutOver(thing.Object.Parent));

    /// <param name="foot">Where it meets the surface, as that knows places: it may sway, or hang from a raised arm.</param>
    private static LandingPlace FittedInto(Surface surface, Draggable thing, Vector2 foot)
    {
        var held = surface.Object.ToRest(thing.GetDragPosition());
        return On(surface, thing, new Vector2(FitInto(surface, thing, foot.X), MathF.Max(foot.Y, World.GetBottomBelow(thing.Object.Position.Y))), held);
    }

    /// <summary>Moved sideways until no end hangs over, or both do alike. Nothing leaves the room for that.</summary>
    private static float FitInto(Surface surface, Draggable thing, float x)
    {
        var move = x - thing.Its.TargetPosition.X;
        var (toLeft, toRight) = (surface.GetLeftEdge() - thing.Shape.Bounds.Min.X - move, surface.GetRightEdge() - thing.Shape.Bounds.Max.X - move);
        var limits = PositionLimits.Create(thing.Its);
        return MathF.Max(limits.Left, MathF.Min(limits.Right, x + (toLeft > toRight ? (toLeft + toRight) / 2 : Math.Clamp(0, toLeft, toRight))));
    }

    private static Hit? FirstFloor(Draggable thing)
    {
        foreach (var hit in RayDown(thing, FloorReach, World.FloorLayerMask))
            if (!hit.Collider!.Object.IsBelow(thing.Object)) return hit;
        return null;
    }

    /// <summary>Of the furniture that the thing is held before, the piece nearest to the viewer.</summary>
    private static Collider? FurnitureInFront(Draggable thing, IEnumerable<Collider> more)
    {
        var foot = thing.Shape.RestBounds.Min.Y;
        return Touching(thing.Shape).Concat(more)
            .Where(other => other.RestBounds.Min.Y < foot && !other.Object.IsBelow(thing.Object) && other.Get<Floor>() is null)
            .OrderBy(static other => other.RestBounds.Min.Y)
            .FirstOrDefault(other => (IsInTheWay(other.Object) || WouldHide(other)) && FloorUnder(other)?.Bounds.Min.Y < thing.Its.GetBottomEdgeCoordinate);

        // A hat that was pushed off a head must not vanish behind her. People may stand behind one another.
        bool WouldHide(Collider other) => other.Get<ISomebody>() is not null && thing.Get<ISomebody>() is null;
    }

    /// <summary>On the floor on which the furniture stands. Where that one ends, as a lift's does, on the next one below.</summary>
    private static Hit AtFootOf(Collider furniture, Draggable thing)
    {
        var (floor, x) = (FloorUnder(furniture), thing.Object.Position.X);
        var foot = new Vector2(x, (FootOfFixed(furniture) ?? furniture.RestBounds.Min.Y) + Sinking);
        if ((x >= floor?.Bounds.Min.X && x <= floor.Bounds.Max.X) || FirstFloor(thing) is not { } below) return new Hit(floor, foot);
        return below with { Point = Vector2.Min(foot, below.Point) };
    }

    /// <summary>The lower edge of a piece of furniture that nobody can move; nothing for all else.</summary>
    private static float? FootOfFixed(Collider collider) =>
        collider.Get<Base>() is { } its && collider.Get<Draggable>() is null && IsInTheWay(collider.Object) ? its.GetBottomEdgeCoordinate : null;

    private static Collider? FloorUnder(Collider collider) => Touching(collider, World.FloorLayerMask).FirstOrDefault();

    /// <summary>Between two books that stand side by side it would be as hidden as behind one: it goes beside both.</summary>
    private Vector2? BesideAllThatSits(Draggable thing)
    {
        var (place, start, row) = (Rest, BoundsAt(thing, Rest), Bounds.Empty);
        while (true)
        {
            var (known, there) = (row, BoundsAt(thing, place));
            foreach (var other in FindWhatHides(thing, there))
                if (Sits(other)) row = row.With(other.RestBounds);
            if (row == known) return place;
            if (Beside(row, start.Center.X, start.Size.X / 2) is not { } middle) return null;
            var isFar = MathF.Abs(middle - start.Center.X) > Tolerances.FarthestAside;
            if (isFar && !known.IsEmpty && !FindWhatHides(thing, there).Any(other => Hides(other.RestBounds, there, Tolerances.MostHidden))) return place; // enough of it looks out
            place.X += middle - there.Center.X;
        }
    }

    /// <summary>Where the thing's middle has to be so that half of it can be seen, or as much as the surface has room for.</summary>
    private float? Beside(Bounds other, float middle, float half)
    {
        var (left, right) = (Surface.GetLeftEdge() + half, Surface.GetRightEdge() - half);
        var (near, far) = middle < other.Center.X ? (other.Min.X, other.Max.X) : (other.Max.X, other.Min.X);
        var acrossIfClose = MathF.Abs(far - middle) < Tolerances.FarthestAside ? At(far, Tolerances.MostHidden) : null;
        return At(near, Tolerances.MostHidden) ?? acrossIfClose ?? At(near, Tolerances.NearlyAll) ?? At(far, Tolerances.NearlyAll);

        float? At(float side, float mostHidden)
        {
            var place = MathF.Max(MathF.Min(side, right), left);
            return MathF.Abs(place - side) < half * mostHidden ? place : null;
        }
    }

    /// <summary>In a place of its own.</summary>
    private bool Sits(Collider other) => Surface is not Floor && other.Get<Snappable>() is { IsSnapped: true } && other.Get<ISomebody>() is null;

    /// <summary>Somebody before whom nothing on this surface can come. What lies in a container has its depth from there.</summary>
    private bool StandsBefore(Collider other, float lowest) =>
        Surface is not Floor && other.Get<ISomebody>() is not null && Surface.FindAbove<Container>() is null && other.Object.Position.Z < World.CalculateZIndexForY(lowest);

    /// <summary>All that would hide too much of the thing there, if it is drawn in front.</summary>
    private IEnumerable<Collider> FindWhatHides(Draggable thing, Bounds place)
    {
        var (surface, share) = (Surface, Surface is Floor ? Tolerances.MostHidden : Tolerances.MostHiddenOnSurfaces);
        return TouchingBox(place.Center, place.Size)
            .Where(other => other.Get<Draggable>() is not null && !other.Object.IsBelow(thing.Object) && !surface.Object.IsBelow(other.Object) && Hides(other.RestBounds, place, share));
    }

    private static bool Hides(Bounds other, Bounds thing, float share)
    {
        var shared = Vector2.Min(other.Max, thing.Max) - Vector2.Max(other.Min, thing.Min);
        return shared.X * shared.Y > thing.Size.X * thing.Size.Y * share;
    }

    /// <summary>Its box, if it were at this place.</summary>
    private static Bounds BoundsAt(Draggable thing, Vector2 place)
    {
        var (bounds, move) = (thing.Shape.RestBounds, place - thing.Its.BaseTransform.RestPosition);
        return new Bounds(bounds.Min + move, bounds.Max + move);
    }

    private static IEnumerable<Surface> SurfacesOf(IEnumerable<Collider> colliders) => colliders.Select(static collider => collider.Get<Surface>()).OfType<Surface>();

    private static Hit[] RayDown(Draggable thing, float length, LayerMask layers) => hits[..Space.Ray(thing.Object.Position.Flat(), -Vector2.UnitY, length, hits, layers)];

    private static Collider[] Touching(Collider collider, LayerMask? layers = null) => found[..Space.Touching(collider, found, layers)];

    private static Collider[] TouchingBox(Vector2 center, Vector2 size, LayerMask? layers = null) => found[..Space.TouchingBox(center, size, found, layers)];
}
