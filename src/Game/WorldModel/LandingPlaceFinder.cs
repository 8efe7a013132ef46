using System.Numerics;
using Engine.Objects;
using Engine.Physics;
using Game.App;

namespace Game.WorldModel;

/// <summary>Finds the places where an item can land: in vessels, on furniture and on the floor.</summary>
internal static class LandingPlaceFinder
{
    private const float MaxFloorDistance = 75;

    // Shared buffers: landing places are only looked up on the main thread, one at a time.
    // Each search returns a copy, because the next one may begin before its result has been read.
    private static readonly Hit[] hits = new Hit[64];
    private static readonly Collider[] found = new Collider[64];

    /// <summary>Returns the item's current place if the surface is still under it, otherwise null.</summary>
    public static LandingPlace? FindOnSameSurface(Surface surface, Draggable item)
    {
        var foot = item.Foot;
        return surface.Collider.Contains(surface.Object.FromRest(foot)) ? LandingPlace.CreateOn(surface, item, foot) : null;
    }

    /// <summary>
    /// Returns the place where an item already lies, null if there is no surface.
    /// If there are several, it is the one on which the item would have landed: a table, not the floor or the bed behind it.
    /// </summary>
    /// <param name="container">The container in which the item lies; null for an item outside all containers.</param>
    public static LandingPlace? FindCurrent(Draggable item, Container? container)
    {
        var foot = item.Foot;
        var searchArea = new Vector2(2 * Tolerances.ShelfSearchRadius);
        var near = GetSurfaces(FindCollidersInBox(foot, searchArea, World.SurfaceLayerMask | World.FloorLayerMask))
            .Where(surface => !surface.Object.IsBelow(item.Object) && surface.FindAbove<Container>() == container).ToList();
        var best = near.Where(surface => surface.Collider.Contains(surface.Object.FromRest(foot))).MinBy(GetDistance)
            // An animated surface, such as a rocking deck, may be a little above or below the place where the item was saved.
            ?? near.Where(surface => surface is not Floor && (container is not null || surface.Object.IsDisplaced))
                .MinBy(surface => MathF.Abs(surface.Collider.RestBounds.Center.Y - foot.Y));
        // A shelf may have been moving when the room was saved, and be lower now. The item comes down with it.
        return best is null ? null : LandingPlace.CreateOn(best, item, foot with { Y = MathF.Min(foot.Y, best.GetTopEdge()) });

        float GetDistance(Surface surface)
        {
            var distance = MathF.Abs(surface.GetTopEdge() + LandingPlace.RestOffset - foot.Y);
            // Surfaces on which the item can't be lying come last.
            if ((surface is Floor && distance > Tolerances.FloorLine) || !item.IsInSurface(surface)) return distance + MaxFloorDistance;
            // An item can lie at any height of a surface, so all of these are equally near, and the frontmost is chosen.
            return surface is Floor ? distance : MathF.Min(distance, Tolerances.Rounding);
        }
    }

    /// <summary>
    /// Returns the place in the vessel that the item is held in front of, or else on the next surface below that is wide enough.
    /// If the floor is higher than that, returns the place on the floor.
    /// </summary>
    public static LandingPlace? FindBelow(Draggable item)
    {
        var below = FindSurfacesBelow(item);
        var onSurface = FindInVessel(item) ?? FindOnFirstWideEnough(item, below);
        var tooNarrowFurniture = onSurface is null
            ? below.Select(static hit => hit.Collider!.FindAbove<Base>()?.Get<Collider>()).OfType<Collider>()
            : [];
        var onFloor = FindOnFloor(item, furnitureBehind: tooNarrowFurniture, canOverhang: onSurface is null);
        if (onSurface is not { } place || place.Height < onFloor?.Height) return onFloor;
        return MoveNearUpperEdge(place, item);
    }

    /// <summary>Returns the place on the floor in front of all furniture that stands there, null if there is no floor.</summary>
    /// <param name="maxHeight">The highest allowed position, if the floor reaches that far forward.</param>
    /// <param name="furnitureBehind">More furniture in front of which the item has to land.</param>
    /// <param name="canOverhang">Whether the item may extend beyond the end of the floor, where another floor or a wall follows.</param>
    public static LandingPlace? FindOnFloor(
        Draggable item, float? maxHeight = null, IEnumerable<Collider>? furnitureBehind = null, bool canOverhang = true)
    {
        var furniture = FindFurnitureBehind(item, furnitureBehind ?? []);
        var floorHit = furniture is null ? FindFloorBelow(item) : FindFloorAtFoot(furniture, item);
        if (floorHit?.Collider?.Get<Floor>() is not { } floor) return null;

        var foot = floorHit.Value.Point;
        if (foot.Y > maxHeight) foot.Y = MathF.Min(foot.Y, MathF.Max(maxHeight.Value, World.GetBottomBelow(foot.Y)));
        MoveInFrontOfFurniture(item.Shape, ref foot);
        foot.Y = MathF.Max(foot.Y, World.GetBottomBelow(item.Object.Position.Y));
        if (!canOverhang || floor.MakeObjectsChildOfFloor) foot.X = FitInto(floor, item, foot.X);
        return furniture is null ? LandingPlace.CreateOn(floor, item, foot) : LandingPlace.CreateAtFoot(floor, item, foot);
    }

    /// <summary>Whether there is a floor below the item. Beyond the edge of the world there is none.</summary>
    public static bool IsOverFloor(Draggable item) => FindFloorBelow(item) is not null;

    /// <summary>Lowers the destination until it is in front of all furniture that stands there. Returns false if it already was.</summary>
    public static bool MoveInFrontOfFurniture(Box shape, ref Vector2 destination)
    {
        var start = destination.Y;
        var previous = float.PositiveInfinity;
        var bottom = World.GetBottomBelow(destination.Y);
        while (destination.Y > bottom && destination.Y < previous)
        {
            previous = destination.Y;
            foreach (var other in FindCollidersInBox(destination, new Vector2(shape.Size.X, Tolerances.FloorLine)))
            {
                if (!other.Object.IsBelow(shape.Object) && GetFurnitureLowerEdge(other) is { } lowerEdge)
                    destination.Y = MathF.Min(destination.Y, lowerEdge);
            }
        }
        return destination.Y < start;
    }

    /// <summary>Whether items have to land in front of an object: furniture with surfaces, or with an <see cref="Obstacle"/>.</summary>
    public static bool BlocksLanding(SceneObject furniture) =>
        furniture.Get<Obstacle>() is not null || furniture.FindBelow<Surface>(inactiveToo: true) is not null;

    /// <summary>Finds all colliders that touch a rectangle, front to back.</summary>
    public static Collider[] FindCollidersInBox(Vector2 center, Vector2 size, LayerMask? layers = null) =>
        found[..Space.TouchingBox(center, size, found, layers)];

    /// <summary>Returns the place in the pan, basket, oven or bath that the item is held in front of, null if there is none.</summary>
    private static LandingPlace? FindInVessel(Draggable item)
    {
        var visibleFoot = new Vector2(item.Shape.Bounds.Center.X, item.Shape.Bounds.Min.Y);
        var vessel = GetSurfaces(FindTouchingColliders(item.Shape, World.SurfaceLayerMask))
            .FirstOrDefault(surface => surface.CatchesItemInFront(surface.Object.ToRest(visibleFoot)) && CanReach(item, surface.Collider)
                && item.CanLandOnSurface(surface) && !StandsBehind(surface));
        return vessel is null ? null : CreateWithin(vessel, item, vessel.Object.ToRest(visibleFoot) with { Y = vessel.GetTopEdge() });

        // A character can be put into a basket from above. Dropped in front of a basket, it stands behind it.
        bool StandsBehind(Surface surface) => item.Get<ICharacter>() is not null && surface.FindAbove<Draggable>() is not null;
    }

    private static LandingPlace? FindOnFirstWideEnough(Draggable item, List<Hit> below)
    {
        foreach (var hit in below)
            if (hit.Collider!.Get<Surface>() is { } surface && item.CanLandOnSurface(surface))
                return CreateWithin(surface, item, surface.Object.ToRest(hit.Point));
        return null;
    }

    /// <summary>
    /// Returns the surfaces from the item down to the floor, or down to the bottom of the world if there are none:
    /// furniture in front may be lower than the floor behind it.
    /// </summary>
    private static List<Hit> FindSurfacesBelow(Draggable item)
    {
        var height = item.Object.Position.Y;
        var below = FindWithin(height - (FindFloorBelow(item)?.Point.Y ?? 0));
        if (below.Length == 0) below = FindWithin(height - World.GetBottomBelow(height));
        return [.. below.Where(hit => CanReach(item, hit.Collider!))];

        Hit[] FindWithin(float length) =>
            Array.FindAll(
                CastRayDown(item, length, World.SurfaceLayerMask), static hit => hit.Collider!.Get<Surface>() is not { IsBrim: true });
    }

    /// <summary>
    /// Whether an item can land on a collider: neither on itself or what it carries, nor behind a closed door.
    /// Only items that are already behind one can, as when a room is restored.
    /// </summary>
    private static bool CanReach(Draggable item, Collider collider) =>
        !collider.Object.IsBelow(item.Object) && (!Covers.IsCovered(collider.Object) || Covers.IsCovered(item.Object.Parent));

    /// <summary>
    /// Returns the place near the upper edge of a deep box for a small item, which the front would hide further down,
    /// and for an item that the small ones there would hide. For all other items, returns the same place.
    /// </summary>
    private static LandingPlace MoveNearUpperEdge(LandingPlace place, Draggable item)
    {
        if (place.Surface.FindAbove<Container>()?.Brim is not { } brim
            || (item.Shape.RestBounds.Size.Y > Tolerances.SmallItemHeight && !place.IsHiddenByItemsOn(brim, item)))
            return place;
        var foot = new Vector2(FitInto(brim, item, place.ItemPosition.X), brim.GetTopEdge());
        return LandingPlace.CreateAtFoot(brim, item, foot);
    }

    /// <param name="foot">Where the item meets the surface, without the surface's animation.</param>
    private static LandingPlace CreateWithin(Surface surface, Draggable item, Vector2 foot)
    {
        var itemPosition = surface.Object.ToRest(item.GetDragPosition());
        var bottom = World.GetBottomBelow(item.Object.Position.Y);
        var fittingFoot = new Vector2(FitInto(surface, item, foot.X), MathF.Max(foot.Y, bottom));
        return LandingPlace.CreateOn(surface, item, fittingFoot, itemPosition);
    }

    /// <summary>
    /// Returns <paramref name="x"/>, moved so that neither end of the item hangs over, or both do equally. The item stays inside the world.
    /// </summary>
    private static float FitInto(Surface surface, Draggable item, float x)
    {
        var move = x - item.Base.TargetPosition.X;
        var toLeft = surface.GetLeftEdge() - item.Shape.Bounds.Min.X - move;
        var toRight = surface.GetRightEdge() - item.Shape.Bounds.Max.X - move;
        var limits = PositionLimits.Create(item.Base);
        var isWiderThanSurface = toLeft > toRight;
        var shift = isWiderThanSurface ? (toLeft + toRight) / 2 : Math.Clamp(0, toLeft, toRight);
        return MathF.Max(limits.Left, MathF.Min(limits.Right, x + shift));
    }

    private static Hit? FindFloorBelow(Draggable item)
    {
        foreach (var hit in CastRayDown(item, MaxFloorDistance, World.FloorLayerMask))
            if (!hit.Collider!.Object.IsBelow(item.Object)) return hit;
        return null;
    }

    /// <summary>Returns the furniture that the item is held in front of; of several pieces, the one nearest to the viewer.</summary>
    private static Collider? FindFurnitureBehind(Draggable item, IEnumerable<Collider> more)
    {
        var foot = item.Shape.RestBounds.Min.Y;
        return FindTouchingColliders(item.Shape).Concat(more)
            .Where(other => other.RestBounds.Min.Y < foot && !other.Object.IsBelow(item.Object) && other.Get<Floor>() is null)
            .OrderBy(static other => other.RestBounds.Min.Y)
            .FirstOrDefault(other => (BlocksLanding(other.Object) || WouldHide(other))
                && FindTouchedFloor(other)?.Bounds.Min.Y < item.Base.GetBottomEdgeCoordinate);

        // A hat that was pushed off a head must not land behind the character. Characters may stand behind one another.
        bool WouldHide(Collider other) => other.Get<ICharacter>() is not null && item.Get<ICharacter>() is null;
    }

    /// <summary>
    /// Returns the floor at the foot of the furniture, or the next one below if that floor doesn't reach to the item, as in a lift.
    /// </summary>
    private static Hit FindFloorAtFoot(Collider furniture, Draggable item)
    {
        var floor = FindTouchedFloor(furniture);
        var x = item.Object.Position.X;
        var foot = new Vector2(x, (GetFurnitureLowerEdge(furniture) ?? furniture.RestBounds.Min.Y) + LandingPlace.RestOffset);
        if (floor is not null) foot.Y = MathF.Min(foot.Y, floor.Bounds.Max.Y); // the middle of a turned bridge is above the floor
        if ((x >= floor?.Bounds.Min.X && x <= floor.Bounds.Max.X) || FindFloorBelow(item) is not { } below) return new Hit(floor, foot);
        return below with { Point = Vector2.Min(foot, below.Point) };
    }

    /// <summary>Returns the lower edge of the furniture that a collider belongs to; null for movable items and everything else.</summary>
    private static float? GetFurnitureLowerEdge(Collider collider) =>
        (collider.Get<Surface>() is null or Floor ? collider.Get<Base>() : collider.FindAbove<Base>()) is { } furnitureBase
            && furnitureBase.Get<Draggable>() is null && BlocksLanding(furnitureBase.Object)
            ? furnitureBase.GetBottomEdgeCoordinate
            : null;

    private static Collider? FindTouchedFloor(Collider collider) => FindTouchingColliders(collider, World.FloorLayerMask).FirstOrDefault();

    private static IEnumerable<Surface> GetSurfaces(IEnumerable<Collider> colliders) =>
        colliders.Select(static collider => collider.Get<Surface>()).OfType<Surface>();

    private static Hit[] CastRayDown(Draggable item, float length, LayerMask layers) =>
        hits[..Space.Ray(item.Object.Position.Flat(), -Vector2.UnitY, length, hits, layers)];

    private static Collider[] FindTouchingColliders(Collider collider, LayerMask? layers = null) =>
        found[..Space.Touching(collider, found, layers)];
}
