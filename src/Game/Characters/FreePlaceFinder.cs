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
    private const float ButtonsWidth = 0.54f; // width of the buttons at the lower right while furniture is placed, in heights of the view
    private const float ButtonsHeight = 0.2f; // their height, in heights of the view
    private const float MinCharacterDistance = 1.4f; // distance at which two characters don't hide each other
    private const float Step = 0.4f; // distance from one position that is tried to the next
    private const float IdenticalWeight = 1000; // nothing is worse than being right in front of an identical piece

    // A shared buffer: objects are placed on the main thread, one at a time.
    private static readonly Collider[] neighbours = new Collider[64];

    /// <summary>The panels that cover the right side of the view at the moment, as wide as the catalogue.</summary>
    public static HoldCounter PanelsAtTheRight { get; } = new();

    /// <summary>The middle of the view. On tablets, where the catalogue would cover it, this is further to the left.</summary>
    public static Vector2 MiddleBesideCatalogue =>
        Camera.Main is not { } camera
            ? default
            : camera.Object.Position.Flat() - new Vector2(AspectRatioHandler.isIpadAspectRatio ? TabletOffset * camera.View.Size.X : 0, 0);

    /// <summary>Whether the open catalogue covers a position.</summary>
    public static bool IsBehindCatalogue(Vector2 position) =>
        Camera.Main is { } camera && position.X > camera.View.Max.X - CatalogueWidth * camera.View.Size.Y;

    /// <param name="sceneObject">An active object that is about to fall or to be placed.</param>
    /// <param name="preferred">The preferred position. If it isn't free, the nearest free one is used, or the one with most room.</param>
    public static void PlaceInView(SceneObject sceneObject, Vector3 preferred)
    {
        var isCharacter = sceneObject.Get<Character>() is not null;
        preferred.Y = MathF.Max(preferred.Y, World.GetBottomOfTheWorld); // the finger may be below the ground when it is lifted
        var best = preferred;
        var bestClearance = float.NegativeInfinity;
        foreach (var x in GetPositionsOutwards(preferred.X, GetVisibleRange(sceneObject, isCharacter, preferred.X)))
        {
            sceneObject.Position = preferred with { X = x };
            if (FindLandingBounds(sceneObject, isCharacter) is not { } bounds) continue;
            var clearance = isCharacter ? GetDistanceToCharacters(sceneObject)
                : sceneObject.Get<Draggable>() is null ? RateFurniturePosition(sceneObject, bounds)
                : GetDistanceToItems(sceneObject, bounds);
            if (clearance > bestClearance)
            {
                best = preferred with { X = x };
                bestClearance = clearance;
            }
            if (clearance >= 0) break;
        }
        sceneObject.Position = best;
        if (isCharacter) sceneObject.Get<Draggable>()?.FallToFloorNext(GetMaxHeightOnPage(sceneObject));
    }

    private static IEnumerable<float> GetPositionsOutwards(float start, (float Left, float Right) range)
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
    private static (float Left, float Right) GetVisibleRange(SceneObject sceneObject, bool isCharacter, float preferredX)
    {
        if (Camera.Main is not { } camera) return (preferredX, preferredX);
        var view = camera.View;
        var (left, right) = (MinCharacterDistance / 2, MinCharacterDistance / 2);
        if (!isCharacter && sceneObject.FindBelow<Collider>()?.RestBounds is { } bounds)
            (left, right) = (sceneObject.Position.X - bounds.Min.X, bounds.Max.X - sceneObject.Position.X); // a turned copy isn't centred
        var isBesidePanel = PanelsAtTheRight.Any || (!isCharacter && sceneObject.Get<Draggable>() is not null);
        return (view.Min.X + left, view.Max.X - right - (isBesidePanel ? CatalogueWidth * view.Size.Y : 0));
    }

    /// <summary>Returns the greatest height at which a character can stand without the page covering its head.</summary>
    private static float GetMaxHeightOnPage(SceneObject character) =>
        Camera.Main is { } camera && character.Get<Box>() is { } box
            ? camera.View.Max.Y - CharacterPageHeight * camera.View.Size.Y - box.RestBounds.Size.Y - Draggable.HairHeight
            : float.PositiveInfinity;

    /// <summary>Returns the object's bounds after landing, null if it would be hidden there or fall into a bin.</summary>
    private static Bounds? FindLandingBounds(SceneObject sceneObject, bool isCharacter)
    {
        sceneObject.Get<DIYStaticObject>()?.StandOnFloor();
        if (sceneObject.Get<Box>() is not { } box)
            return sceneObject.FindBelow<Collider>()?.RestBounds ?? new Bounds(sceneObject.Position.Flat(), sceneObject.Position.Flat());
        if (sceneObject.Get<Draggable>() is not { } draggable) return box.RestBounds;
        var landingPlace = isCharacter
            ? LandingPlaceFinder.FindOnFloor(draggable, GetMaxHeightOnPage(sceneObject))
            : LandingPlaceFinder.FindBelow(draggable);
        if (landingPlace is not { } landing || landing.IsOutOfSight(box)) return null;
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
    private static float GetDistanceToItems(SceneObject item, Bounds bounds)
    {
        var clearance = float.PositiveInfinity;
        foreach (var other in FindNeighbours(bounds))
        {
            if (other.Object.IsBelow(item) || other.Get<Draggable>() is null) continue;
            var otherBounds = other.RestBounds;
            var distance = MathF.Abs(otherBounds.Center.X - bounds.Center.X);
            clearance = MathF.Min(clearance, distance - (otherBounds.Size.X + bounds.Size.X) / 2);
        }
        return clearance;
    }

    /// <summary>
    /// Returns 0 if the new piece would be completely visible and hide no character and no furniture, otherwise a negative number.
    /// The more of the piece is hidden, the lower the number. It is lowest near an identical piece, since the player wouldn't notice the
    /// new one right in front of it.
    /// </summary>
    private static float RateFurniturePosition(SceneObject piece, Bounds bounds)
    {
        var hiddenShare = GetShareBehindButtons(bounds);
        var (rating, distanceToIdentical) = (hiddenShare > 0 ? -1f : 0f, 0.5f);
        foreach (var other in FindNeighbours(bounds))
        {
            if (other.Object.IsBelow(piece)) continue;
            var owner = other.FindAbove<Base>()?.Object;
            if (owner is not null && CanHideEachOther(piece, owner, other))
            {
                rating = -1;
                var area = other.RestBounds;
                if (area.Min.Y < bounds.Min.Y) // is in front of the piece
                    hiddenShare += (MathF.Min(area.Max.X, bounds.Max.X) - MathF.Max(area.Min.X, bounds.Min.X)) / bounds.Size.X;
            }
            if (owner?.Name == piece.Name)
                distanceToIdentical = MathF.Min(distanceToIdentical, MathF.Abs(owner.Position.X - piece.Position.X) / bounds.Size.X);
        }
        return rating - hiddenShare - (0.5f - distanceToIdentical) * IdenticalWeight;
    }

    /// <summary>Returns the share of a carpet's width that buttons cover while it is placed. Standing furniture is above them.</summary>
    private static float GetShareBehindButtons(Bounds bounds)
    {
        if (Camera.Main?.View is not { } view || bounds.Center.Y > view.Min.Y + ButtonsHeight * view.Size.Y) return 0;
        return MathF.Max(0, bounds.Max.X - view.Max.X + ButtonsWidth * view.Size.Y) / bounds.Size.X;
    }

    /// <summary>Whether a new piece and another object can hide each other. Carpets and stickers hide nothing that stands.</summary>
    /// <param name="collider">The collider that was found. Of characters and large furniture, only the main one counts.</param>
    private static bool CanHideEachOther(SceneObject piece, SceneObject other, Collider collider)
    {
        if (other.Get<Character>() is not null || LandingPlaceFinder.BlocksLanding(other)) return collider.Object == other;
        return other.Get<DIYStaticObject>() is not null && !LandingPlaceFinder.BlocksLanding(piece);
    }

    private static ReadOnlySpan<Collider> FindNeighbours(Bounds bounds) =>
        neighbours.AsSpan(0, Space.TouchingBox(bounds.Center, bounds.Size, neighbours));
}
