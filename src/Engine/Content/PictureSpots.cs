using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Content;

/// <summary>Finds places by the coordinates of a drawing: picture units from its top left, as its file has them.</summary>
internal static class PictureSpots
{
    private const float Unit = 1 / Picture.UnitsPerWorldUnit;

    /// <summary>The sprite that shows an object: its own, or the first of its child Main.</summary>
    public static Sprite? SpriteOf(SceneObject thing) => thing.Get<Sprite>() is { Picture: not null } own ? own : FirstBelow(thing.Child("Main"));

    /// <summary>The sprite whose picture coordinates hold within an object: its own, or that of the nearest one above. Furniture that shows nothing but its open door goes by that.</summary>
    public static Sprite? SpriteAround(SceneObject? thing)
    {
        for (var at = thing; at is not null; at = at.Parent)
            if (SpriteOf(at) is { } sprite) return sprite;
        // Only a scene's own root is without components: its first picture is just some wall.
        for (var at = thing; at is { Components.Count: > 0 } or { Parent: not null }; at = at.Parent)
            if (FirstBelow(at) is { } sprite) return sprite;
        return null;
    }

    private static Sprite? FirstBelow(SceneObject? thing) => thing?.AllBelow<Sprite>(inactiveToo: true).Find(static sprite => sprite.Picture is not null);

    /// <summary>A spot of a picture in the own units of some object of the same tree.</summary>
    public static Vector2 In(SceneObject thing, Sprite sprite, Vector2 spot)
    {
        var shown = sprite.LocalBounds;
        var x = sprite.FlipX ? shown.Max.X - spot.X * Unit : shown.Min.X + spot.X * Unit;
        var y = sprite.FlipY ? shown.Min.Y + spot.Y * Unit : shown.Max.Y - spot.Y * Unit;
        var place = Vector2.Transform(Vector2.Transform(new Vector2(x, y), sprite.Object.ToWorld), thing.FromWorld);
        // Saves begin with these places: no last digits that only come from reckoning.
        return new Vector2(MathF.Round(place.X, 4), MathF.Round(place.Y, 4));
    }

    /// <summary>An area of the picture around an object, in the object's own units.</summary>
    /// <param name="area">Left, top, right and bottom.</param>
    public static Bounds Area(SceneObject thing, Vector4 area)
    {
        var (upperLeft, lowerRight) = (new Vector2(area.X, area.Y), new Vector2(area.Z, area.W));
        if ((SpriteOf(thing) ?? SpriteAround(thing.Parent)) is { } sprite) return Bounds.Empty.With(In(thing, sprite, upperLeft)).With(In(thing, sprite, lowerRight));
        // What has no picture stands in the middle of its area.
        var foot = lowerRight with { X = lowerRight.X / 2 };
        return Bounds.Empty.With((upperLeft - foot) * new Vector2(Unit, -Unit)).With((lowerRight - foot) * new Vector2(Unit, -Unit));
    }

    /// <summary>The picture of an object, in the object's own units.</summary>
    public static Bounds Frame(SceneObject thing, Sprite sprite) => Bounds.Around(sprite.LocalBounds, sprite.Object.ToWorld * thing.FromWorld);
}
