using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Content;

/// <summary>Converts coordinates in a drawing's file, which are picture units from the upper left corner, to positions.</summary>
internal static class PictureCoordinates
{
    private const float Unit = 1 / Picture.UnitsPerWorldUnit;

    /// <summary>Returns the sprite that shows an object: its own, or the first one in its child Main.</summary>
    public static Sprite? FindSprite(SceneObject thing) =>
        thing.Get<Sprite>() is { Picture: not null } sprite ? sprite : FindSpriteBelow(thing.Child("Main"));

    /// <summary>
    /// Returns the sprite whose picture coordinates apply within an object: that of the object or its nearest ancestor with one.
    /// If there is none, it is the first sprite below them. This is how furniture works whose only picture is that of its open door.
    /// </summary>
    public static Sprite? FindSurroundingSprite(SceneObject? thing)
    {
        for (var at = thing; at is not null; at = at.Parent)
            if (FindSprite(at) is { } sprite) return sprite;
        // Stops at the root of a scene, which has no components: the first picture below it could be any wall.
        for (var at = thing; at is { Components.Count: > 0 } or { Parent: not null }; at = at.Parent)
            if (FindSpriteBelow(at) is { } sprite) return sprite;
        return null;
    }

    private static Sprite? FindSpriteBelow(SceneObject? thing) =>
        thing?.AllBelow<Sprite>(inactiveToo: true).Find(static sprite => sprite.Picture is not null);

    /// <summary>Converts a point of a sprite's picture to the local coordinates of an object in the same tree.</summary>
    public static Vector2 ToLocal(SceneObject thing, Sprite sprite, Vector2 spot)
    {
        var bounds = sprite.LocalBounds;
        var x = sprite.FlipX ? bounds.Max.X - spot.X * Unit : bounds.Min.X + spot.X * Unit;
        var y = sprite.FlipY ? bounds.Min.Y + spot.Y * Unit : bounds.Max.Y - spot.Y * Unit;
        var position = Vector2.Transform(Vector2.Transform(new Vector2(x, y), sprite.Object.ToWorld), thing.FromWorld);
        // These positions are written to save files, so they are free of rounding errors.
        return new Vector2(MathF.Round(position.X, 4), MathF.Round(position.Y, 4));
    }

    /// <summary>Converts an area of the picture around an object to the object's local coordinates.</summary>
    /// <param name="area">Left, top, right and bottom.</param>
    public static Bounds ConvertArea(SceneObject thing, Vector4 area)
    {
        var upperLeft = new Vector2(area.X, area.Y);
        var lowerRight = new Vector2(area.Z, area.W);
        if ((FindSprite(thing) ?? FindSurroundingSprite(thing.Parent)) is { } sprite)
            return Bounds.Empty.With(ToLocal(thing, sprite, upperLeft)).With(ToLocal(thing, sprite, lowerRight));
        // Without a picture, the object is at the middle of the area's lower edge.
        var foot = lowerRight with { X = (upperLeft.X + lowerRight.X) / 2 };
        return Bounds.Empty.With((upperLeft - foot) * new Vector2(Unit, -Unit)).With((lowerRight - foot) * new Vector2(Unit, -Unit));
    }

    /// <summary>Returns the bounds of an object's picture in the object's local coordinates.</summary>
    public static Bounds GetPictureBounds(SceneObject thing, Sprite sprite) =>
        Bounds.Around(sprite.LocalBounds, sprite.Object.ToWorld * thing.FromWorld);
}
