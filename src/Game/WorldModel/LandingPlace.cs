using System.Numerics;
using Engine.Objects;
using Engine.Physics;
using Game.App;
using Game.WorldModel.Snapping;

namespace Game.WorldModel;

/// <summary>A place where a dropped item could come to rest. <see cref="Draggable.FindLandingPlace"/> chooses among them.</summary>
/// <param name="Surface">The surface below the item.</param>
/// <param name="Foot">Where the item's lower edge meets the surface.</param>
/// <param name="Rest">Position of the item itself. Like <paramref name="Foot"/>, it doesn't include the surface's animation.</param>
internal readonly record struct LandingPlace(Surface Surface, Vector2 Foot, Vector2 Rest)
{
    private const float FloorReach = 75;

    // Shared buffers: landing places are only looked up on the main thread, one at a time.
    private static readonly Hit[] hits = new Hit[64];
    private static readonly Collider[] found = new Collider[64];

    /// <summary>Offset from a surface's upper edge; negative, since items rest a little below that edge.</summary>
    private static float RestOffset => Configuration.Instance?.baseDestinationOffset ?? 0;

    /// <summary>Visible height of <see cref="Foot"/>, including the surface's animation.</summary>
    private float Height => Surface.Object.FromRest(Foot).Y;

    /// <summary>Returns the item's current place if the surface is still under it, otherwise null.</summary>
    public static LandingPlace? FindOnSameSurface(Surface surface, Draggable thing)
    {
        var foot = FootOf(thing);
        return surface.Collider.Contains(surface.Object.FromRest(foot)) ? CreateOn(surface, thing, foot) : null;
    }

    /// <summary>
    /// Returns the place where an item already lies, null if there is no surface.
    /// Of several surfaces, the one counts on which the item would have landed: a table, not the floor or the bed behind it.
    /// </summary>
    /// <param name="inside">The container in which the item lies; null for an item outside all containers.</param>
    public static LandingPlace? FindCurrent(Draggable thing, Container? inside)
    {
        var foot = FootOf(thing);
        var searchArea = new Vector2(2 * Tolerances.ShelfSearchRadius);
        var near = SurfacesOf(TouchingBox(foot, searchArea, World.SurfaceLayerMask | World.FloorLayerMask))
            .Where(surface => !surface.Object.IsBelow(thing.Object) && surface.FindAbove<Container>() == inside).ToList();
        var best = near.Where(surface => surface.Collider.Contains(surface.Object.FromRest(foot))).MinBy(GetDistance)
            // An animated surface, such as a rocking deck, may be a little above or below the place where the item was saved.
            ?? near.Where(surface => surface is not Floor && (inside is not null || surface.Object.IsDisplaced))
                .MinBy(surface => MathF.Abs(surface.Collider.RestBounds.Center.Y - foot.Y));
        // A shelf may have been moving when the room was saved, and be lower now. The item comes down with it.
        return best is null ? null : CreateOn(best, thing, foot with { Y = MathF.Min(foot.Y, best.GetTopEdge()) });

        float GetDistance(Surface surface)
        {
            var distance = MathF.Abs(surface.GetTopEdge() + RestOffset - foot.Y);
            if ((surface is Floor && distance > Tolerances.FloorLine) || !thing.IsInSurface(surface)) return distance + FloorReach;
            // An item can lie at any height of a surface, so all of these are equally near, and the frontmost is chosen.
            return surface is Floor ? distance : MathF.Min(distance, Tolerances.Rounding);
        }
    }

    /// <summary>
    /// Returns the place in the vessel that the item is held in front of, otherwise on the next surface below that has room for it.
    /// The floor counts instead if it comes first.
    /// </summary>
    public static LandingPlace? FindBelow(Draggable thing)
    {
        var below = SurfacesBelow(thing);
        var surface = FindInVessel(thing) ?? FindOnFirstWideEnough(thing, below);
        var tooNarrow = surface is null
            ? below.Select(static hit => hit.Collider!.FindAbove<Base>()?.Get<Collider>()).OfType<Collider>()
            : [];
        var floor = FindOnFloor(thing, furnitureBehind: tooNarrow, canOverhang: surface is null);
        return surface?.Height < floor?.Height ? floor : surface?.MoveNearUpperEdge(thing) ?? floor;
    }

    /// <summary>Returns the place on the floor in front of all furniture that stands there, null if there is no floor.</summary>
    /// <param name="highest">The highest allowed position, if the floor reaches that far forward.</param>
    /// <param name="furnitureBehind">More furniture in front of which the item has to land.</param>
    /// <param name="canOverhang">Whether the item may extend beyond the end of the floor, where another floor or a wall follows.</param>
    public static LandingPlace? FindOnFloor(
        Draggable thing, float? highest = null, IEnumerable<Collider>? furnitureBehind = null, bool canOverhang = true)
    {
        var at = thing.Object.Position.Flat();
        var furniture = FurnitureInFront(thing, furnitureBehind ?? []);
        var ground = furniture is null ? FirstFloor(thing) : FindFloorAtFoot(furniture, thing);
        if (ground?.Collider?.Get<Floor>() is not { } floor) return null;

        var foot = ground.Value.Point;
        MoveInFrontOfFurniture(thing.Shape, ref foot);
        foot.Y = MathF.Max(foot.Y, World.GetBottomBelow(at.Y));
        if (foot.Y > highest) foot.Y = MathF.Min(foot.Y, MathF.Max(highest.Value, World.GetBottomBelow(foot.Y)));
        if (!canOverhang || floor.MakeObjectsChildOfFloor) foot.X = FitInto(floor, thing, foot.X);
        return furniture is null ? CreateOn(floor, thing, foot) : new LandingPlace(floor, foot, GetRestPosition(floor, thing, foot));
    }

    /// <summary>Whether there is a floor below the item. Beyond the edge of the world there is none.</summary>
    public static bool IsOverFloor(Draggable thing) => FirstFloor(thing) is not null;

    /// <summary>
    /// Returns this place, moved so that the item stays visible:
    /// in front of loose items, and beside snapped ones, which are always drawn in front.
    /// Null if there is no room for that, as on an occupied chair or on a window sill behind a character.
    /// </summary>
    public LandingPlace? MoveIntoView(Draggable thing)
    {
        if (thing.CanBeHidden) return this;
        if (FindPositionBesideSnapped(thing) is not { } place) return null;
        var toFoot = thing.Base.BottomEdgeOffset;
        var foot = place.Y - toFoot;
        var edge = Surface.GetBottomEdge();
        // In front of everything that the scene has put on its shelves.
        var lowest = Surface is Floor ? MathF.Max(edge, World.GetBottomBelow(foot)) : edge + Tolerances.FallDistanceThreshold;
        var bounds = BoundsAt(thing, place);
        foreach (var other in FindWhatHides(thing, bounds))
        {
            if (IsSnappedToFurniture(other)) continue;
            if (IsCharacterInFront(other, lowest) && Hides(other.RestBounds, bounds, Tolerances.MaxHiddenShare)) return null;
            if (other.RestBounds.Min.Y <= foot + Tolerances.FallDistanceThreshold) foot = other.RestBounds.Min.Y - Tolerances.StepForward;
        }
        var inFront = place with { Y = MathF.Max(foot, lowest) };
        if (inFront.Y >= place.Y - toFoot) return this with { Rest = place };
        // The character in front of whom it lands may stand behind a basket.
        if (Surface is Floor && MoveInFrontOfFurniture(thing.Shape, ref inFront))
            inFront.Y = MathF.Max(inFront.Y - Tolerances.StepForward, lowest);
        return this with { Rest = inFront with { Y = inFront.Y + toFoot } };
    }

    /// <summary>Whether the item's centre would be hidden behind something that stands nearer to the viewer.</summary>
    public bool IsOutOfSight(Box shape)
    {
        var foot = Foot;
        return Surface is Floor && TouchingBox(foot + new Vector2(0, shape.RestBounds.Size.Y / 2), new Vector2(Tolerances.FloorLine))
            .Any(other => !other.Object.IsBelow(shape.Object) && other.RestBounds.Min.Y < foot.Y && other.Get<Base>() is not null);
    }

    /// <summary>Lowers the destination until it is in front of all furniture that stands there. Returns false if it already was.</summary>
    public static bool MoveInFrontOfFurniture(Box shape, ref Vector2 destination)
    {
        var start = destination.Y;
        var last = float.PositiveInfinity;
        var bottom = World.GetBottomBelow(destination.Y);
        while (destination.Y > bottom && destination.Y < last)
        {
            last = destination.Y;
            foreach (var other in TouchingBox(destination, new Vector2(shape.Size.X, Tolerances.FloorLine)))
            {
                if (!other.Object.IsBelow(shape.Object) && GetFurnitureLowerEdge(other) is { } foot)
                    destination.Y = MathF.Min(destination.Y, foot);
            }
        }
        return destination.Y < start;
    }

    /// <summary>Whether items have to land in front of an object: furniture with surfaces, or with an <see cref="Obstacle"/>.</summary>
    public static bool BlocksLanding(SceneObject thing) =>
        thing.Get<Obstacle>() is not null || thing.FindBelow<Surface>(inactiveToo: true) is not null;

    /// <summary>Returns the place on a surface: the item's own if it is within the surface, or else below the upper edge.</summary>
    /// <param name="itemPosition">The item's position without the surface's animation; null for the item's own resting position.</param>
    private static LandingPlace CreateOn(Surface surface, Draggable thing, Vector2 foot, Vector2? itemPosition = null)
    {
        var place = itemPosition ?? thing.Base.BaseTransform.RestPosition;
        return new LandingPlace(
            surface, foot, surface.ReachesTo(place.Y - thing.Base.BottomEdgeOffset) ? place : GetRestPosition(surface, thing, foot));
    }

    private static Vector2 GetRestPosition(Surface surface, Draggable thing, Vector2 foot)
    {
        var y = foot.Y + RestOffset;
        var lowest = surface.GetBottomEdge();
        if (surface is not Floor) y = MathF.Max(y, lowest + Tolerances.EdgeDistance);
        else if (y < lowest || thing.Base.GetBottomEdgeCoordinate < lowest) y = lowest; // an item held below the floor rises to its edge
        return foot with { Y = y + thing.Base.BottomEdgeOffset };
    }

    private static Vector2 FootOf(Draggable thing) => new(thing.Shape.RestBounds.Center.X, thing.Shape.RestBounds.Min.Y);

    /// <summary>Returns the place in the pan, basket, oven or bath that the item is held in front of, null if there is none.</summary>
    private static LandingPlace? FindInVessel(Draggable thing)
    {
        var visibleFoot = new Vector2(thing.Shape.Bounds.Center.X, thing.Shape.Bounds.Min.Y);
        var vessel = SurfacesOf(Touching(thing.Shape, World.SurfaceLayerMask))
            .FirstOrDefault(surface => surface.CatchesItemInFront(surface.Object.ToRest(visibleFoot)) && CanReach(thing, surface.Collider)
                && thing.CanLandOnSurface(surface) && !StandsBehind(surface));
        return vessel is null ? null : CreateWithin(vessel, thing, vessel.Object.ToRest(visibleFoot) with { Y = vessel.GetTopEdge() });

        // A character can be put into a basket from above. Dropped in front of a basket, it stands behind it.
        bool StandsBehind(Surface surface) => thing.Get<ICharacter>() is not null && surface.FindAbove<Draggable>() is not null;
    }

    /// <summary>
    /// Returns the place near the upper edge of a deep box for a small item,
    /// which the front would hide further down. Other items stay here.
    /// </summary>
    private LandingPlace MoveNearUpperEdge(Draggable thing)
    {
        if (thing.Shape.RestBounds.Size.Y > Tolerances.SmallItemHeight || Surface.FindAbove<Container>()?.Brim is not { } brim) return this;
        var foot = new Vector2(FitInto(brim, thing, Rest.X), brim.GetTopEdge());
        return new LandingPlace(brim, foot, GetRestPosition(brim, thing, foot));
    }

    private static LandingPlace? FindOnFirstWideEnough(Draggable thing, List<Hit> below)
    {
        foreach (var hit in below)
            if (hit.Collider!.Get<Surface>() is { } surface && thing.CanLandOnSurface(surface))
                return CreateWithin(surface, thing, surface.Object.ToRest(hit.Point));
        return null;
    }

    /// <summary>
    /// Returns the surfaces from the item down to the floor, or down to the bottom of the world if there are none:
    /// furniture in front may be lower than the floor behind it.
    /// </summary>
    private static List<Hit> SurfacesBelow(Draggable thing)
    {
        var height = thing.Object.Position.Y;
        var below = Down(height - (FirstFloor(thing)?.Point.Y ?? 0));
        if (below.Length == 0) below = Down(height - World.GetBottomBelow(height));
        return [.. below.Where(hit => CanReach(thing, hit.Collider!))];

        Hit[] Down(float length) =>
            Array.FindAll(
                RayDown(thing, length, World.SurfaceLayerMask), static hit => hit.Collider!.Get<Surface>() is not { IsBrim: true });
    }

    /// <summary>
    /// Whether an item can land on a collider: neither on itself or what it carries, nor behind a closed door.
    /// Only items that are already behind one can, as when a room is restored.
    /// </summary>
    private static bool CanReach(Draggable thing, Collider collider) =>
        !collider.Object.IsBelow(thing.Object) && (!Covers.IsCovered(collider.Object) || Covers.IsCovered(thing.Object.Parent));

    /// <param name="foot">Where the item meets the surface, without the surface's animation.</param>
    private static LandingPlace CreateWithin(Surface surface, Draggable thing, Vector2 foot)
    {
        var itemPosition = surface.Object.ToRest(thing.GetDragPosition());
        var bottom = World.GetBottomBelow(thing.Object.Position.Y);
        return CreateOn(surface, thing, new Vector2(FitInto(surface, thing, foot.X), MathF.Max(foot.Y, bottom)), itemPosition);
    }

    /// <summary>
    /// Returns <paramref name="x"/>, moved so that neither end of the item hangs over, or both do equally. The item stays inside the world.
    /// </summary>
    private static float FitInto(Surface surface, Draggable thing, float x)
    {
        var move = x - thing.Base.TargetPosition.X;
        var toLeft = surface.GetLeftEdge() - thing.Shape.Bounds.Min.X - move;
        var toRight = surface.GetRightEdge() - thing.Shape.Bounds.Max.X - move;
        var limits = PositionLimits.Create(thing.Base);
        return MathF.Max(
            limits.Left, MathF.Min(limits.Right, x + (toLeft > toRight ? (toLeft + toRight) / 2 : Math.Clamp(0, toLeft, toRight))));
    }

    private static Hit? FirstFloor(Draggable thing)
    {
        foreach (var hit in RayDown(thing, FloorReach, World.FloorLayerMask))
            if (!hit.Collider!.Object.IsBelow(thing.Object)) return hit;
        return null;
    }

    /// <summary>Returns the furniture that the item is held in front of; of several pieces, the one nearest to the viewer.</summary>
    private static Collider? FurnitureInFront(Draggable thing, IEnumerable<Collider> more)
    {
        var foot = thing.Shape.RestBounds.Min.Y;
        return Touching(thing.Shape).Concat(more)
            .Where(other => other.RestBounds.Min.Y < foot && !other.Object.IsBelow(thing.Object) && other.Get<Floor>() is null)
            .OrderBy(static other => other.RestBounds.Min.Y)
            .FirstOrDefault(other => (BlocksLanding(other.Object) || WouldHide(other))
                && FloorUnder(other)?.Bounds.Min.Y < thing.Base.GetBottomEdgeCoordinate);

        // A hat that was pushed off a head must not land behind the character. Characters may stand behind one another.
        bool WouldHide(Collider other) => other.Get<ICharacter>() is not null && thing.Get<ICharacter>() is null;
    }

    /// <summary>
    /// Returns the floor at the foot of the furniture, or the next one below if that floor doesn't reach to the item, as in a lift.
    /// </summary>
    private static Hit FindFloorAtFoot(Collider furniture, Draggable thing)
    {
        var floor = FloorUnder(furniture);
        var x = thing.Object.Position.X;
        var foot = new Vector2(x, (GetFurnitureLowerEdge(furniture) ?? furniture.RestBounds.Min.Y) + RestOffset);
        if ((x >= floor?.Bounds.Min.X && x <= floor.Bounds.Max.X) || FirstFloor(thing) is not { } below) return new Hit(floor, foot);
        return below with { Point = Vector2.Min(foot, below.Point) };
    }

    /// <summary>Returns the lower edge of furniture that can't be moved, null for everything else.</summary>
    private static float? GetFurnitureLowerEdge(Collider collider) =>
        collider.Get<Base>() is { } furnitureBase && collider.Get<Draggable>() is null && BlocksLanding(collider.Object)
            ? furnitureBase.GetBottomEdgeCoordinate
            : null;

    private static Collider? FloorUnder(Collider collider) => Touching(collider, World.FloorLayerMask).FirstOrDefault();

    /// <summary>Returns a position beside all snapped items that would hide this one, such as books. Null if there is no room.</summary>
    private Vector2? FindPositionBesideSnapped(Draggable thing)
    {
        var place = Rest;
        var start = BoundsAt(thing, Rest);
        var row = Bounds.Empty;
        while (true)
        {
            var previousRow = row;
            var itemBounds = BoundsAt(thing, place);
            foreach (var other in FindWhatHides(thing, itemBounds))
                if (IsSnappedToFurniture(other)) row = row.With(other.RestBounds);
            if (row == previousRow) return place;
            if (FindBeside(row, start.Center.X, start.Size.X / 2) is not { } middle) return null;
            var isFar = MathF.Abs(middle - start.Center.X) > Tolerances.MaxSidewaysMove;
            // Enough of it is visible.
            if (isFar && !previousRow.IsEmpty
                && !FindWhatHides(thing, itemBounds).Any(other => Hides(other.RestBounds, itemBounds, Tolerances.MaxHiddenShare)))
                return place;
            place.X += middle - itemBounds.Center.X;
        }
    }

    /// <summary>Returns where the item's centre has to be to make enough of it visible beside another one. Null without room.</summary>
    private float? FindBeside(Bounds other, float middle, float half)
    {
        var left = Surface.GetLeftEdge() + half;
        var right = Surface.GetRightEdge() - half;
        var (near, far) = middle < other.Center.X ? (other.Min.X, other.Max.X) : (other.Max.X, other.Min.X);
        var acrossIfClose = MathF.Abs(far - middle) < Tolerances.MaxSidewaysMove ? At(far, Tolerances.MaxHiddenShare) : null;
        return At(near, Tolerances.MaxHiddenShare) ?? acrossIfClose
            ?? At(near, Tolerances.MaxFindableHiddenShare) ?? At(far, Tolerances.MaxFindableHiddenShare);

        float? At(float side, float maxHidden)
        {
            var place = MathF.Max(MathF.Min(side, right), left);
            return MathF.Abs(place - side) < half * maxHidden ? place : null;
        }
    }

    /// <summary>Whether another item is snapped to a point on furniture.</summary>
    private bool IsSnappedToFurniture(Collider other) =>
        Surface is not Floor && other.Get<Snappable>() is { IsSnapped: true } && other.Get<ICharacter>() is null;

    /// <summary>
    /// Whether a character stands in front of everything on this surface.
    /// In a container, the depth of items depends on the container instead.
    /// </summary>
    private bool IsCharacterInFront(Collider other, float lowest) =>
        Surface is not Floor && other.Get<ICharacter>() is not null && Surface.FindAbove<Container>() is null
            && other.Object.Position.Z < World.CalculateZIndexForY(lowest);

    /// <summary>Returns all items that would hide too much of this one at a place, if they are drawn in front.</summary>
    private IEnumerable<Collider> FindWhatHides(Draggable thing, Bounds place)
    {
        var surface = Surface;
        var share = Surface is Floor ? Tolerances.MaxHiddenShare : Tolerances.MaxHiddenShareOnSurfaces;
        return TouchingBox(place.Center, place.Size)
            .Where(other => other.Get<Draggable>() is not null && !other.Object.IsBelow(thing.Object)
                && !surface.Object.IsBelow(other.Object) && Hides(other.RestBounds, place, share));
    }

    private static bool Hides(Bounds other, Bounds thing, float share)
    {
        var shared = Vector2.Min(other.Max, thing.Max) - Vector2.Max(other.Min, thing.Min);
        return shared.X * shared.Y > thing.Size.X * thing.Size.Y * share;
    }

    /// <summary>Returns the bounds that the item would have at a place.</summary>
    private static Bounds BoundsAt(Draggable thing, Vector2 place)
    {
        var bounds = thing.Shape.RestBounds;
        var move = place - thing.Base.BaseTransform.RestPosition;
        return new Bounds(bounds.Min + move, bounds.Max + move);
    }

    private static IEnumerable<Surface> SurfacesOf(IEnumerable<Collider> colliders) =>
        colliders.Select(static collider => collider.Get<Surface>()).OfType<Surface>();

    private static Hit[] RayDown(Draggable thing, float length, LayerMask layers) =>
        hits[..Space.Ray(thing.Object.Position.Flat(), -Vector2.UnitY, length, hits, layers)];

    private static Collider[] Touching(Collider collider, LayerMask? layers = null) => found[..Space.Touching(collider, found, layers)];

    private static Collider[] TouchingBox(Vector2 center, Vector2 size, LayerMask? layers = null) =>
        found[..Space.TouchingBox(center, size, found, layers)];
}
