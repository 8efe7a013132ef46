using System.Numerics;
using Engine.Objects;
using Engine.Physics;
using Game.App;
using Game.WorldModel.Snapping;

namespace Game.WorldModel;

/// <summary>Moves landing places so that other items and characters don't hide what lands there.</summary>
internal static class ItemVisibility
{
    /// <summary>
    /// Returns this place, moved so that the item stays visible:
    /// in front of loose items, and beside snapped ones, which are always drawn in front.
    /// Null if there is no room for that, as on an occupied chair or on a window sill behind a character.
    /// </summary>
    public static LandingPlace? MoveIntoView(this LandingPlace place, Draggable item) =>
        item.CanBeHiddenOn(place.Surface) ? place : place.MoveBesideSnappedItems(item)?.MoveInFrontOfLooseItems(item);

    /// <summary>Whether something nearer to the viewer would hide the centre of an item on the floor. Always false on furniture.</summary>
    public static bool IsOutOfSight(this LandingPlace place, Box shape)
    {
        if (place.Surface is not Floor) return false;
        var foot = place.Foot;
        var center = foot + new Vector2(0, shape.RestBounds.Size.Y / 2);
        return LandingPlaceFinder.FindCollidersInBox(center, new Vector2(Tolerances.FloorLine))
            .Any(other => !other.Object.IsBelow(shape.Object) && other.RestBounds.Min.Y < foot.Y && other.Get<Base>() is not null);
    }

    /// <summary>Whether items on another surface would hide this one if they were drawn in front.</summary>
    public static bool IsHiddenByItemsOn(this LandingPlace place, Surface other, Draggable item) =>
        FindWhatHides(place.Surface, item, GetBoundsAt(item, place.ItemPosition))
            .Any(hiding => hiding.Get<Draggable>()!.LandedSurface == other);

    /// <summary>Returns the place beside all snapped items that would hide this one, such as books. Null if there is no room.</summary>
    private static LandingPlace? MoveBesideSnappedItems(this LandingPlace place, Draggable item)
    {
        var surface = place.Surface;
        var position = place.ItemPosition;
        var start = GetBoundsAt(item, position);
        var snappedBounds = Bounds.Empty;
        while (true)
        {
            var previousSnappedBounds = snappedBounds;
            var itemBounds = GetBoundsAt(item, position);
            foreach (var other in FindWhatHides(surface, item, itemBounds))
                if (IsSnappedToFurniture(surface, other)) snappedBounds = snappedBounds.With(other.RestBounds);
            if (snappedBounds == previousSnappedBounds) return place with { ItemPosition = position };
            if (FindBeside(surface, snappedBounds, start.Center.X, start.Size.X / 2) is not { } center) return null;
            var isFar = MathF.Abs(center - start.Center.X) > Tolerances.MaxSidewaysMove;
            // Where the item is now, enough of it is visible, so it doesn't have to move far.
            if (isFar && !previousSnappedBounds.IsEmpty
                && !FindWhatHides(surface, item, itemBounds).Any(other => Hides(other.RestBounds, itemBounds, Tolerances.MaxHiddenShare)))
                return place with { ItemPosition = position };
            var moved = position with { X = position.X + center - itemBounds.Center.X };
            // On turned furniture, the surface is higher or lower there.
            position = LandingPlace.CreateOn(surface, item, moved with { Y = place.Foot.Y }, moved).ItemPosition;
        }
    }

    /// <summary>Returns where the item's centre has to be to make enough of it visible beside another one. Null without room.</summary>
    private static float? FindBeside(Surface surface, Bounds other, float center, float halfWidth)
    {
        var left = surface.GetLeftEdge() + halfWidth;
        var right = surface.GetRightEdge() - halfWidth;
        var (near, far) = center < other.Center.X ? (other.Min.X, other.Max.X) : (other.Max.X, other.Min.X);
        var farSideIfClose = MathF.Abs(far - center) < Tolerances.MaxSidewaysMove ? FindCenterAt(far, Tolerances.MaxHiddenShare) : null;
        return FindCenterAt(near, Tolerances.MaxHiddenShare) ?? farSideIfClose
            ?? FindCenterAt(near, Tolerances.MaxFindableHiddenShare) ?? FindCenterAt(far, Tolerances.MaxFindableHiddenShare);

        float? FindCenterAt(float side, float maxHidden)
        {
            var position = MathF.Max(MathF.Min(side, right), left);
            return MathF.Abs(position - side) < halfWidth * maxHidden ? position : null;
        }
    }

    /// <summary>Returns the place in front of all loose items that would hide this one. Null if a character in front hides it.</summary>
    private static LandingPlace? MoveInFrontOfLooseItems(this LandingPlace place, Draggable item)
    {
        var surface = place.Surface;
        var position = place.ItemPosition;
        var toFoot = item.Base.BottomEdgeOffset;
        var foot = position.Y - toFoot;
        var edge = surface.GetEdgesAt(position.X).Bottom;
        // Items on a surface usually keep Tolerances.EdgeDistance to its front edge, so this is in front of them.
        var lowest = surface is Floor ? MathF.Max(edge, World.GetBottomBelow(foot)) : edge + Tolerances.FallDistanceThreshold;
        var bounds = GetBoundsAt(item, position);
        // A character on a worktop or bridge stays there as long as a part of it is visible.
        var maxHiddenByCharacter = item.Get<ICharacter>() is null ? Tolerances.MaxHiddenShare : Tolerances.MaxFindableHiddenShare;
        foreach (var other in FindWhatHides(surface, item, bounds))
        {
            if (IsSnappedToFurniture(surface, other)) continue;
            if (IsCharacterInFront(surface, other, lowest))
            {
                if (!Hides(other.RestBounds, bounds, maxHiddenByCharacter)) continue;
                // At the front edge of a double bed, an item may be visible below the head of the sleeper behind it.
                if (!surface.IsBehindCharacters || position.Y - toFoot <= lowest + Tolerances.Rounding) return null;
                foot = lowest;
                continue;
            }
            var otherFoot = GetFoot(surface, other);
            if (otherFoot <= foot + Tolerances.FallDistanceThreshold) foot = otherFoot - Tolerances.StepForward;
        }
        var inFront = position with { Y = MathF.Max(foot, lowest) };
        if (inFront.Y >= position.Y - toFoot - Tolerances.Rounding) return place;
        // At the new position, the item could be behind furniture, or on a water lily in the river.
        if ((surface is Floor || (surface is Water && surface.FindAbove<Base>() is null))
            && LandingPlaceFinder.MoveInFrontOfFurniture(item.Shape, ref inFront))
            inFront.Y = MathF.Max(inFront.Y - Tolerances.StepForward, lowest);
        // Something further in front may hide the item there.
        return (place with { ItemPosition = inFront with { Y = inFront.Y + toFoot } }).MoveInFrontOfLooseItems(item);
    }

    /// <summary>
    /// Returns the lower edge that determines an item's depth.
    /// For an item on a tray, it is that of the tray, and for one that a character wears or holds, that of the character.
    /// </summary>
    private static float GetFoot(Surface surface, Collider item) =>
        item.Object.Parent?.FindAbove<Draggable>() is { } carrier && !surface.Object.IsBelow(carrier.Object)
            ? GetFoot(surface, carrier.Shape)
            : item.RestBounds.Min.Y;

    /// <summary>Whether another item is snapped to a point on furniture.</summary>
    private static bool IsSnappedToFurniture(Surface surface, Collider other) =>
        surface is not Floor && other.Get<Snappable>() is { IsSnapped: true } && other.Get<ICharacter>() is null;

    /// <summary>
    /// Whether a character is drawn in front of everything on this surface.
    /// In a container, the depth of items depends on the container instead.
    /// </summary>
    private static bool IsCharacterInFront(Surface surface, Collider other, float lowest) =>
        surface is not Floor && other.Get<ICharacter>() is not null && surface.FindAbove<Container>() is null
            && ((surface.IsBehindCharacters && other.Get<Draggable>()!.LandedSurface != surface)
                || other.Object.Position.Z < World.CalculateZIndexForY(lowest));

    /// <summary>Returns all items that would hide too much of this one if it had these bounds and they were drawn in front.</summary>
    private static IEnumerable<Collider> FindWhatHides(Surface surface, Draggable item, Bounds itemBounds)
    {
        return LandingPlaceFinder.FindCollidersInBox(itemBounds.Center, itemBounds.Size)
            .Where(other => other.Get<Draggable>() is not null && !other.Object.IsBelow(item.Object)
                && !surface.Object.IsBelow(other.Object) && Hides(GetBoundsWithHair(other), itemBounds, GetMaxHiddenShare(other)));

        // On the floor, small toys can disappear behind a character's hair. Other characters are too large for that.
        // On furniture, a toy above the head of a character in front is visible enough to stay.
        Bounds GetBoundsWithHair(Collider other)
        {
            var (min, max) = other.RestBounds;
            if (surface is Floor && other.Get<ICharacter>() is not null && item.Get<ICharacter>() is null) max.Y += Draggable.HairHeight;
            return new Bounds(min, max);
        }

        float GetMaxHiddenShare(Collider other)
        {
            // In front of a toy or a smaller character, a character would often hide it. Behind it, the character looks over it.
            // Behind one that sits, only the hair would be visible.
            var isSmaller = other.RestBounds.Size.Y < itemBounds.Size.Y - Tolerances.SameHeight;
            var canLookOver = item.Get<ICharacter>() is not null
                && (other.Get<ICharacter>() is null || (isSmaller && other.Get<Snappable>() is not { IsSnapped: true }));
            return canLookOver ? Tolerances.MaxFindableHiddenShare
                : surface is Floor ? Tolerances.MaxHiddenShare : Tolerances.MaxHiddenShareOnSurfaces;
        }
    }

    private static bool Hides(Bounds other, Bounds item, float share)
    {
        var overlap = Vector2.Min(other.Max, item.Max) - Vector2.Max(other.Min, item.Min);
        return overlap.X * overlap.Y > item.Size.X * item.Size.Y * share;
    }

    /// <summary>Returns the bounds that the item would have at a place.</summary>
    private static Bounds GetBoundsAt(Draggable item, Vector2 position)
    {
        var bounds = item.Shape.RestBounds;
        var move = position - item.Base.BaseTransform.RestPosition;
        return new Bounds(bounds.Min + move, bounds.Max + move);
    }
}
