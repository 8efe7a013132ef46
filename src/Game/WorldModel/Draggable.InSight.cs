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

    /// <summary>
    /// What else lies there must not hide it: it comes down just before that, as far as there is room, and beside what sits in a place of its own,
    /// which is drawn in front of all that lies there. Where that leaves no room, as on a chair that is taken, there is no place for it. People may hide.
    /// </summary>
    private Vector2? InSight(Vector2 place, Surface surface)
    {
        if (_currentState == State.InitialFall || takenOff is not null || Get<ISomebody>() is not null) return place;
        var toFoot = _base.BottomEdgeOffset;
        var bounds = Shape.RestBounds;
        var at = _base.BaseTransform.RestPosition;
        var move = place - at;
        var foot = place.Y - toFoot;
        var lowest = surface is Floor ? World.GetBottomBelow(foot) : surface.GetBottomEdge() + Tolerances.FallDistanceThreshold; // before what the room has on its shelves
        var count = Space.TouchingBox(bounds.Center + move, bounds.Size, neighbours);
        foreach (var other in neighbours.AsSpan(0, count))
        {
            if (other.Get<Draggable>() is null || other.Object.IsBelow(Object) || surface.Object.IsBelow(other.Object)) continue;
            var hasOwnPlace = surface is not Floor && other.Get<Snappable>() is { IsSnapped: true } && other.Get<ISomebody>() is null;
            if (!Hides(other.RestBounds, new Bounds(bounds.Min + move, bounds.Max + move), surface is Floor ? Tolerances.MostHidden : Tolerances.MostHiddenOnSurfaces)) continue;
            if (hasOwnPlace)
            {
                if (Beside(other.RestBounds, surface, bounds.Center.X + move.X, bounds.Size.X / 2) is not { } middle) return null;
                place.X = middle - bounds.Center.X + at.X;
            }
            else if (other.RestBounds.Min.Y <= foot + Tolerances.FallDistanceThreshold) foot = other.RestBounds.Min.Y - Tolerances.StepForward;
        }
        return place with { Y = MathF.Min(place.Y, MathF.Max(foot, lowest) + toFoot) };
    }

    /// <summary>Where the thing's middle has to be so that half of it can be seen, or as much as the surface has room for.</summary>
    private static float? Beside(Bounds other, Surface surface, float middle, float half)
    {
        return middle < other.Center.X ? At(other.Min.X) ?? At(other.Max.X) : At(other.Max.X) ?? At(other.Min.X);

        float? At(float side)
        {
            var place = MathF.Max(MathF.Min(side, surface.GetRightEdge() - half), surface.GetLeftEdge() + half);
            return MathF.Abs(place - side) < half * Tolerances.NearlyAll ? place : null;
        }
    }

    private static bool Hides(Bounds other, Bounds thing, float share)
    {
        var shared = Vector2.Min(other.Max, thing.Max) - Vector2.Max(other.Min, thing.Min);
        return shared.X * shared.Y > thing.Size.X * thing.Size.Y * share;
    }
}
