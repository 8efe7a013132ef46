using System.Numerics;
using Engine.Objects;
using Engine.Physics;
using Game.App;
using Game.WorldModel.Snapping;

namespace Game.WorldModel;

// Coming down where it can be seen.
public sealed partial class Draggable
{
    // Falls are looked up one at a time, on the main thread.
    private static readonly Collider[] neighbours = new Collider[64];
    private static readonly List<Collider> hiding = [];

    /// <summary>
    /// What else lies there must not hide it: it comes down just before that, as far as there is room, and beside what sits in a place of its own,
    /// which is drawn in front of all that lies there. Where that leaves no room, as on a chair that is taken, there is no place for it,
    /// nor on a sill behind somebody. People may hide.
    /// </summary>
    private Vector2? InSight(Vector2 place, Surface surface)
    {
        if (_currentState == State.InitialFall || takenOff is not null || Get<ISomebody>() is not null) return place;
        if (BesideAllThatSits(place, surface) is not { } free) return null;
        place = free;
        var toFoot = _base.BottomEdgeOffset;
        var foot = place.Y - toFoot;
        var lowest = surface is Floor ? World.GetBottomBelow(foot) : surface.GetBottomEdge() + Tolerances.FallDistanceThreshold; // before what the room has on its shelves
        var thing = BoundsAt(place);
        foreach (var other in FindWhatHides(thing, surface))
        {
            if (Sits(other, surface)) continue;
            if (StandsBefore(other, surface, lowest) && Hides(other.RestBounds, thing, Tolerances.MostHidden)) return null;
            if (other.RestBounds.Min.Y <= foot + Tolerances.FallDistanceThreshold) foot = other.RestBounds.Min.Y - Tolerances.StepForward;
        }
        return place with { Y = MathF.Min(place.Y, MathF.Max(foot, lowest) + toFoot) };
    }

    /// <summary>Between two books that stand side by side it would be as hidden as behind one: it goes beside both.</summary>
    private Vector2? BesideAllThatSits(Vector2 place, Surface surface)
    {
        var (start, row) = (BoundsAt(place), Bounds.Empty);
        while (true)
        {
            var known = row;
            foreach (var other in FindWhatHides(BoundsAt(place), surface))
                if (Sits(other, surface)) row = row.With(other.RestBounds);
            if (row == known) return place;
            if (Beside(row, surface, start.Center.X, start.Size.X / 2) is not { } middle) return null;
            var isFar = MathF.Abs(middle - start.Center.X) > Tolerances.FarthestAside;
            if (isFar && !known.IsEmpty && !hiding.Exists(other => Hides(other.RestBounds, BoundsAt(place), Tolerances.MostHidden))) return place; // enough of it looks out
            place.X += middle - BoundsAt(place).Center.X;
        }
    }

    /// <summary>Where the thing's middle has to be so that half of it can be seen, or as much as the surface has room for.</summary>
    private static float? Beside(Bounds other, Surface surface, float middle, float half)
    {
        var (near, far) = middle < other.Center.X ? (other.Min.X, other.Max.X) : (other.Max.X, other.Min.X);
        var acrossIfClose = MathF.Abs(far - middle) < Tolerances.FarthestAside ? At(far, Tolerances.MostHidden) : null;
        return At(near, Tolerances.MostHidden) ?? acrossIfClose ?? At(near, Tolerances.NearlyAll) ?? At(far, Tolerances.NearlyAll);

        float? At(float side, float mostHidden)
        {
            var place = MathF.Max(MathF.Min(side, surface.GetRightEdge() - half), surface.GetLeftEdge() + half);
            return MathF.Abs(place - side) < half * mostHidden ? place : null;
        }
    }

    /// <summary>In a place of its own.</summary>
    private static bool Sits(Collider other, Surface surface) => surface is not Floor && other.Get<Snappable>() is { IsSnapped: true } && other.Get<ISomebody>() is null;

    /// <summary>Somebody before whom nothing on this surface can come. What lies in a container has its depth from there.</summary>
    private static bool StandsBefore(Collider other, Surface surface, float lowest) =>
        surface is not Floor && other.Get<ISomebody>() is not null && surface.FindAbove<Container>() is null && other.Object.Position.Z < World.CalculateZIndexForY(lowest);

    /// <summary>All that would hide too much of the thing there, if it is drawn in front.</summary>
    private List<Collider> FindWhatHides(Bounds thing, Surface surface)
    {
        hiding.Clear();
        var count = Space.TouchingBox(thing.Center, thing.Size, neighbours);
        foreach (var other in neighbours.AsSpan(0, count))
        {
            if (other.Get<Draggable>() is null || other.Object.IsBelow(Object) || surface.Object.IsBelow(other.Object)) continue;
            if (Hides(other.RestBounds, thing, surface is Floor ? Tolerances.MostHidden : Tolerances.MostHiddenOnSurfaces)) hiding.Add(other);
        }
        return hiding;
    }

    /// <summary>Its box, if it were at this place.</summary>
    private Bounds BoundsAt(Vector2 place)
    {
        var (bounds, move) = (Shape.RestBounds, place - _base.BaseTransform.RestPosition);
        return new Bounds(bounds.Min + move, bounds.Max + move);
    }

    private static bool Hides(Bounds other, Bounds thing, float share)
    {
        var shared = Vector2.Min(other.Max, thing.Max) - Vector2.Max(other.Min, thing.Min);
        return shared.X * shared.Y > thing.Size.X * thing.Size.Y * share;
    }
}
