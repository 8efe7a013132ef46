using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;

namespace Game.Diy.Imaging;

/// <summary>Adapts an item to the shape of its photo: where it can be touched, and where it stands.</summary>
public static class PhotoShape
{
    private const float FootWidth = 0.8f; // relative to the picture's width

    /// <summary>Returns the part that shows the photo. Only this part is rotated; the item itself stays upright.</summary>
    public static SceneObject? GetPicturePart(SceneObject item) => item.Children.FirstOrDefault(static child => child.Name == "Main");

    /// <summary>Returns the part that shows the shadow.</summary>
    public static SceneObject? GetShadowPart(SceneObject item) => item.Children.FirstOrDefault(static child => child.Name == "Foot");

    /// <summary>Replaces the template's picture by a photo. Other parts, such as seats, keep their places relative to it.</summary>
    public static void Show(SceneObject item, Picture photo)
    {
        if (GetPicturePart(item)?.Get<Sprite>() is not { Picture: { } templatePicture } sprite) return;
        var stretch = photo.Size / templatePicture.Size;
        // The pivot of the template's picture is at its lower edge, that of a photo in the middle.
        var middle = templatePicture.Size.Y / 2 / Picture.UnitsPerWorldUnit;
        foreach (var part in item.Children.Concat(sprite.Object.Children))
        {
            if (part == sprite.Object) continue;
            part.LocalPosition -= new Vector3(0, middle, 0);
            Stretch(part, stretch);
            if (part.Get<Box>() is not { } board) continue;
            board.Size *= new Vector2(1, stretch.Y);
            // On large photos, boards stay where earlier versions had them. Items saved on their front edge would fall down otherwise.
            board.Offset *= Vector2.Min(stretch, Vector2.One);
        }
        sprite.Picture = photo;
    }

    /// <summary>
    /// Rotates the photo. The touch area then encloses the photo and its frame, and the item stands on the lower edge. If the photo's width
    /// becomes its height, boards and seats move to their places in the new shape.
    /// </summary>
    /// <param name="item">The item.</param>
    /// <param name="rotation">Degrees anticlockwise.</param>
    public static void Rotate(SceneObject item, float rotation)
    {
        if (GetPicturePart(item) is not { } main || main.Get<Sprite>()?.Picture is not { } photo) return;
        if (LiesOnItsSide(rotation) != LiesOnItsSide(main.LocalAngle))
        {
            var ratio = photo.Size.Y / photo.Size.X;
            var stretch = LiesOnItsSide(rotation) ? new Vector2(ratio, 1 / ratio) : new Vector2(1 / ratio, ratio);
            foreach (var part in item.Children)
                if (part != main) Stretch(part, stretch);
        }
        main.LocalAngle = rotation;
        if (item.Get<Box>() is not { } box) return;
        var bounds = Bounds.Empty;
        foreach (var part in main.AllBelow<Sprite>(inactiveToo: true))
            bounds = bounds.With(Bounds.Around(part.LocalBounds, part.Object.RestToWorld * item.RestFromWorld));
        box.Offset = bounds.Center;
        box.Size = bounds.Size;
        if (GetShadowPart(item) is not { } shadow) return;
        var width = box.Size.X * FootWidth;
        shadow.LocalPosition = new Vector3(0, bounds.Min.Y, 0);
        shadow.LocalScale = new Vector3(width, Math.Min(width, box.Size.Y), 1); // flat items have a flat shadow
    }

    private static bool LiesOnItsSide(float rotation) => MathF.Abs(MathF.Sin(float.DegreesToRadians(rotation))) > MathF.Sqrt(0.5f);

    /// <summary>Stretches a part like the photo, whose middle is the item's origin.</summary>
    private static void Stretch(SceneObject part, Vector2 stretch)
    {
        part.LocalPosition *= new Vector3(stretch, 1);
        // If a shelf's board were stretched as a whole, the toys on it would become distorted when the player turns the shelf. The board
        // keeps its height, or the toys would no longer stand on it.
        if (part.Get<Box>() is { } board) board.Size *= new Vector2(stretch.X, 1);
        else part.LocalScale *= new Vector3(stretch, 1);
    }
}
