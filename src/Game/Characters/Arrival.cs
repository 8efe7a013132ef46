using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Game.App.Screens;
using Game.Behaviours.Supplies;
using Game.WorldModel;
using Game.WorldModel.Made;

namespace Game.Characters;

/// <summary>
/// Puts something new near the middle of the view, where it hides nobody and nothing hides it. Behind a bed whoever made or called it would look for it in vain.
/// People come down to the floor, and far enough to the front: their heads would be behind the page from which they were called.
/// </summary>
internal static class Arrival
{
    private const float Aside = 0.19f; // of the view's width
    private const float Catalogue = 0.74f; // its width, in heights of the view
    private const float PageOfPeople = 0.39f; // its height, with its tabs
    private const float Hair = 0.3f; // above the box in which people can be touched
    private const float Shoulders = 1.4f; // as far apart two people are seen whole
    private const float Step = 0.4f; // from one place that is tried to the next

    // Arrivals are looked up one at a time, on the main thread.
    private static readonly Collider[] neighbours = new Collider[64];

    /// <summary>Whoever lies over the right side of the view, as wide as the catalogue.</summary>
    public static Holds PanelsAtTheRight { get; } = new();

    /// <summary>The middle of the view. On a tablet the catalogue reaches across it, and what falls there couldn't be seen.</summary>
    public static Vector2 MiddleBesideCatalogue =>
        Camera.Main is not { } camera ? default : camera.Object.Position.Flat() - new Vector2(AspectRatioHandler.isIpadAspectRatio ? Aside * camera.View.Size.X : 0, 0);

    /// <summary>Whether the open catalogue lies over a place.</summary>
    public static bool IsBehindCatalogue(Vector2 place) => Camera.Main is { } camera && place.X > camera.View.Max.X - Catalogue * camera.View.Size.Y;

    /// <param name="thing">Awake, and about to fall or to be placed.</param>
    /// <param name="wanted">Where it goes, if there is room. Otherwise it goes to the nearest free place beside that, or where there is most room.</param>
    public static void Put(SceneObject thing, Vector3 wanted)
    {
        var isSomebody = thing.Get<Character>() is not null;
        wanted.Y = MathF.Max(wanted.Y, World.GetBottomOfTheWorld); // a finger may let go below the ground
        var (best, mostRoom) = (wanted, float.NegativeInfinity);
        foreach (var x in Outwards(wanted.X, SightFor(thing, isSomebody, wanted.X)))
        {
            thing.Position = wanted with { X = x };
            if (PlaceBelow(thing, isSomebody) is not { } place) continue;
            var room = isSomebody ? RoomAmongPeople(thing) : thing.Get<Draggable>() is null ? RoomAmongFurniture(thing, place) : RoomAmongThings(thing, place);
            if (room > mostRoom) (best, mostRoom) = (wanted with { X = x }, room);
            if (room >= 0) break;
        }
        thing.Position = best;
        if (isSomebody) thing.Get<Draggable>()?.FallToFloorNext(BelowPage(thing));
    }

    private static IEnumerable<float> Outwards(float from, (float Left, float Right) sight)
    {
        from = MathF.Max(sight.Left, MathF.Min(sight.Right, from));
        yield return from;
        for (var way = Step; from - way >= sight.Left || from + way <= sight.Right; way += Step)
        {
            if (from + way <= sight.Right) yield return from + way;
            if (from - way >= sight.Left) yield return from - way;
        }
    }

    /// <summary>Between which places it is seen whole. The catalogue stays open beside things that fall.</summary>
    private static (float Left, float Right) SightFor(SceneObject thing, bool isSomebody, float wanted)
    {
        if (Camera.Main is not { } camera) return (wanted, wanted);
        var view = camera.View;
        var half = isSomebody ? Shoulders / 2 : (thing.Get<Collider>()?.RestBounds.Size.X ?? 0) / 2;
        var isBesidePanel = PanelsAtTheRight.Any || (!isSomebody && thing.Get<Draggable>() is not null);
        return (view.Min.X + half, view.Max.X - half - (isBesidePanel ? Catalogue * view.Size.Y : 0));
    }

    /// <summary>How high somebody may stand, or her head is behind the page from which she was called.</summary>
    private static float BelowPage(SceneObject somebody) =>
        Camera.Main is { } camera && somebody.Get<Box>() is { } box ? camera.View.Max.Y - PageOfPeople * camera.View.Size.Y - box.RestBounds.Size.Y - Hair : float.PositiveInfinity;

    /// <summary>What it will take up once it has come down; nothing if it would be out of sight there, or in a bin.</summary>
    private static Bounds? PlaceBelow(SceneObject thing, bool isSomebody)
    {
        thing.Get<DIYStaticObject>()?.StandOnFloor();
        if (thing.Get<Box>() is not { } box) return thing.Get<Collider>()?.RestBounds ?? new Bounds(thing.Position.Flat(), thing.Position.Flat());
        if (thing.Get<Draggable>() is not { } draggable) return box.RestBounds;
        if ((isSomebody ? LandingPlace.OnFloor(draggable, BelowPage(thing)) : LandingPlace.Below(draggable)) is not { } landing || landing.IsOutOfSight(box)) return null;
        if (landing.Surface.FindAbove<Destroyer>() is not null) return null;
        var half = box.RestBounds.Size.X / 2;
        return new Bounds(landing.Foot - new Vector2(half, 0), landing.Foot + new Vector2(half, box.RestBounds.Size.Y));
    }

    /// <summary>How far from everybody, beyond what is needed.</summary>
    private static float RoomAmongPeople(SceneObject newcomer)
    {
        var room = float.PositiveInfinity;
        foreach (var other in CharacterList.AllCharacters)
            if (!other.IsGone && other.Object != newcomer && other.Object.IsActive) room = MathF.Min(room, MathF.Abs(other.Object.Position.X - newcomer.Position.X) - Shoulders);
        return room;
    }

    /// <summary>How far from everybody and from all that it would hide. It may lie before furniture and on it.</summary>
    private static float RoomAmongThings(SceneObject thing, Bounds place)
    {
        var room = float.PositiveInfinity;
        foreach (var other in Neighbours(place))
        {
            if (other.Object.IsBelow(thing) || other.Get<Draggable>() is null) continue;
            var bounds = other.RestBounds;
            room = MathF.Min(room, MathF.Abs(bounds.Center.X - place.Center.X) - (bounds.Size.X + place.Size.X) / 2);
        }
        return room;
    }

    /// <summary>
    /// None, unless it stands before nobody and no other furniture. In a full house it begins in the middle, and the player finds a place for it; but not right before
    /// its twin, or nobody would see that there is one more.
    /// </summary>
    private static float RoomAmongFurniture(SceneObject piece, Bounds place)
    {
        var room = 0;
        foreach (var other in Neighbours(place))
        {
            if (other.Object.IsBelow(piece) || other.Get<Base>() is null || (other.Get<Character>() is null && !LandingPlace.IsInTheWay(other.Object))) continue;
            if (other.Name == piece.Name && MathF.Abs(other.RestBounds.Center.X - place.Center.X) < place.Size.X / 2) return float.NegativeInfinity;
            room = -1;
        }
        return room;
    }

    private static ReadOnlySpan<Collider> Neighbours(Bounds place) => neighbours.AsSpan(0, Space.TouchingBox(place.Center, place.Size, neighbours));
}
