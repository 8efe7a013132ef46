using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Game.App.Screens;
using Game.Behaviours.Supplies;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;

namespace Game.Characters;

/// <summary>
/// Puts a new item, piece of furniture or character near the middle of the view, where it hides no others and isn't hidden.
/// Characters land on the floor, low enough that the page from which they were called doesn't cover their heads.
/// </summary>
internal static class FreePlaceFinder
{
    private const float TabletOffset = 0.19f; // share of the view's width
    private const float CatalogueWidth = 0.74f; // width of the catalogue, in heights of the view
    private const float CharacterPageHeight = 0.39f; // height of the characters' page with its tabs, in heights of the view
    private const float HairHeight = 0.3f; // height of a character's hair above its collider
    private const float MinCharacterDistance = 1.4f; // distance at which two characters don't hide each other
    private const float Step = 0.4f; // distance from one position that is tried to the next

    // A shared buffer: objects are placed on the main thread, one at a time.
    private static readonly Collider[] neighbours = new Collider[64];

    /// <summary>The panels that cover the right side of the view at the moment, as wide as the catalogue.</summary>
    public static HoldCounter PanelsAtTheRight { get; } = new();

    /// <summary>The middle of the view. On tablets, where the catalogue would cover it, this is further to the left.</summary>
    public static Vector2 MiddleBesideCatalogue =>
        Camera.Main is not { } camera
            ? default
            : camera.Object.Position.Flat() - new Vector2(AspectRatioHandler.isIpadAspectRatio ? TabletOffset * camera.View.Size.X : 0, 0);

    /// <summary>Whether the open catalogue covers a place.</summary>
    public static bool IsBehindCatalogue(Vector2 place) =>
        Camera.Main is { } camera && place.X > camera.View.Max.X - CatalogueWidth * camera.View.Size.Y;

    /// <param name="thing">An active object that is about to fall or to be placed.</param>
    /// <param name="wanted">The preferred position. If it isn't free, the nearest free one is used, or else the one with most room.</param>
    public static void PlaceInView(SceneObject thing, Vector3 wanted)
    {
        var isCharacter = thing.Get<Character>() is not null;
        wanted.Y = MathF.Max(wanted.Y, World.GetBottomOfTheWorld); // the finger may be below the ground when it is lifted
        var best = wanted;
        var bestClearance = float.NegativeInfinity;
        foreach (var x in Outwards(wanted.X, GetVisibleRange(thing, isCharacter, wanted.X)))
        {
            thing.Position = wanted with { X = x };
            if (PlaceBelow(thing, isCharacter) is not { } place) continue;
            var clearance = isCharacter ? GetDistanceToCharacters(thing)
                : thing.Get<Draggable>() is null ? RateFurniturePlace(thing, place)
                : GetDistanceToItems(thing, place);
            if (clearance > bestClearance)
            {
                best = wanted with { X = x };
                bestClearance = clearance;
            }
            if (clearance >= 0) break;
        }
        thing.Position = best;
        if (isCharacter) thing.Get<Draggable>()?.FallToFloorNext(GetMaxHeightOnPage(thing));
    }

    private static IEnumerable<float> Outwards(float start, (float Left, float Right) range)
    {
        start = MathF.Max(range.Left, MathF.Min(range.Right, start));
        yield return start;
        for (var distance = Step; start - distance >= range.Left || start + distance <= range.Right; distance += Step)
        {
            if (start + distance <= range.Right) yield return start + distance;
            if (start - distance >= range.Left) yield return start - distance;
        }
    }

    /// <summary>Returns the range in which the object is fully visible. Items fall beside the catalogue, which stays open.</summary>
    private static (float Left, float Right) GetVisibleRange(SceneObject thing, bool isCharacter, float wanted)
    {
        if (Camera.Main is not { } camera) return (wanted, wanted);
        var view = camera.View;
        var halfWidth = isCharacter ? MinCharacterDistance / 2 : (thing.Get<Collider>()?.RestBounds.Size.X ?? 0) / 2;
        var isBesidePanel = PanelsAtTheRight.Any || (!isCharacter && thing.Get<Draggable>() is not null);
        return (view.Min.X + halfWidth, view.Max.X - halfWidth - (isBesidePanel ? CatalogueWidth * view.Size.Y : 0));
    }

    /// <summary>Returns the greatest height at which a character can stand without the page covering its head.</summary>
    private static float GetMaxHeightOnPage(SceneObject character) =>
        Camera.Main is { } camera && character.Get<Box>() is { } box
            ? camera.View.Max.Y - CharacterPageHeight * camera.View.Size.Y - box.RestBounds.Size.Y - HairHeight
            : float.PositiveInfinity;

    /// <summary>Returns the object's bounds after landing, null if it would be hidden there or fall into a bin.</summary>
    private static Bounds? PlaceBelow(SceneObject thing, bool isCharacter)
    {
        thing.Get<DIYStaticObject>()?.StandOnFloor();
        if (thing.Get<Box>() is not { } box)
            return thing.Get<Collider>()?.RestBounds ?? new Bounds(thing.Position.Flat(), thing.Position.Flat());
        if (thing.Get<Draggable>() is not { } draggable) return box.RestBounds;
        var place = isCharacter ? LandingPlace.FindOnFloor(draggable, GetMaxHeightOnPage(thing)) : LandingPlace.FindBelow(draggable);
        if (place is not { } landing || landing.IsOutOfSight(box)) return null;
        if (landing.Surface.FindAbove<Destroyer>() is not null) return null;
        var halfWidth = box.RestBounds.Size.X / 2;
        return new Bounds(landing.Foot - new Vector2(halfWidth, 0), landing.Foot + new Vector2(halfWidth, box.RestBounds.Size.Y));
    }

    /// <summary>Returns the distance to the nearest character minus the distance that is needed; negative if that is too close.</summary>
    private static float GetDistanceToCharacters(SceneObject character)
    {
        var clearance = float.PositiveInfinity;
        foreach (var other in CharacterList.AllCharacters)
            if (!other.IsDestroyed && other.Object != character && other.Object.IsActive)
                clearance = MathF.Min(clearance, MathF.Abs(other.Object.Position.X - character.Position.X) - MinCharacterDistance);
        return clearance;
    }

    /// <summary>Returns the gap to the nearest character or item, negative if the new item would hide it. Ignores furniture.</summary>
    private static float GetDistanceToItems(SceneObject thing, Bounds place)
    {
        var clearance = float.PositiveInfinity;
        foreach (var other in Neighbours(place))
        {
            if (other.Object.IsBelow(thing) || other.Get<Draggable>() is null) continue;
            var bounds = other.RestBounds;
            clearance = MathF.Min(clearance, MathF.Abs(bounds.Center.X - place.Center.X) - (bounds.Size.X + place.Size.X) / 2);
        }
        return clearance;
    }

    /// <summary>
    /// Returns 0 if the furniture would hide no character and no other furniture, otherwise a negative number.
    /// A place right in front of an identical piece is the worst, since nobody would notice the new one.
    /// </summary>
    private static float RateFurniturePlace(SceneObject piece, Bounds place)
    {
        var clearance = 0;
        foreach (var other in Neighbours(place))
        {
            if (other.Object.IsBelow(piece) || other.Get<Base>() is null
                || (other.Get<Character>() is null && !LandingPlace.BlocksLanding(other.Object)))
                continue;
            if (other.Name == piece.Name && MathF.Abs(other.RestBounds.Center.X - place.Center.X) < place.Size.X / 2)
                return float.NegativeInfinity;
            clearance = -1;
        }
        return clearance;
    }

    private static ReadOnlySpan<Collider> Neighbours(Bounds place) =>
        neighbours.AsSpan(0, Space.TouchingBox(place.Center, place.Size, neighbours));
}
