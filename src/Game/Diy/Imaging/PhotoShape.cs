using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;

namespace Game.Diy.Imaging;

/// <summary>The shape of a thing that is a photo: where it is touched, and where it stands.</summary>
public static class PhotoShape
{
    private const float FootWidth = 0.8f; // against the picture's

    /// <summary>The part that shows the photo. It turns, while the thing itself stands upright.</summary>
    public static SceneObject? PictureOf(SceneObject made) => made.Children.FirstOrDefault(static child => child.Name == "Main");

    /// <summary>Where its shadow lies.</summary>
    public static SceneObject? FootOf(SceneObject made) => made.Children.FirstOrDefault(static child => child.Name == "Foot");

    /// <summary>Puts the photo in the place of the template's picture. Seats, boards and its frame go where they would be on it.</summary>
    public static void Show(SceneObject made, Picture photo)
    {
        if (PictureOf(made)?.Get<Sprite>() is not { Picture: { } drawn } sprite) return;
        var stretch = photo.Size / drawn.Size;
        var middle = drawn.Size.Y / 2 / Picture.UnitsPerWorldUnit; // a drawing stands on its place, a photo has it in its middle
        foreach (var part in made.Children.Concat(sprite.Object.Children))
        {
            if (part == sprite.Object) continue;
            part.LocalPosition = new Vector3((part.LocalPosition.Flat() - new Vector2(0, middle)) * stretch, part.LocalPosition.Z);
            part.LocalScale *= new Vector3(stretch, 1);
        }
        sprite.Picture = photo;
    }

    /// <summary>Turns the photo. The thing is touched all round it and its frame, and stands on its lower edge.</summary>
    /// <param name="made">The thing.</param>
    /// <param name="rotation">Degrees against the clock.</param>
    public static void Turn(SceneObject made, float rotation)
    {
        if (PictureOf(made) is not { } main || main.Get<Sprite>()?.Picture is null) return;
        main.LocalAngle = rotation;
        if (made.Get<Box>() is not { } box) return;
        var shown = Bounds.Empty;
        foreach (var part in main.AllBelow<Sprite>(inactiveToo: true)) shown = shown.With(Bounds.Around(part.LocalBounds, part.Object.StillToWorld * made.StillFromWorld));
        (box.Offset, box.Size) = (shown.Center, shown.Size);
        if (FootOf(made) is not { } foot) return;
        var width = box.Size.X * FootWidth;
        foot.LocalPosition = new Vector3(0, shown.Min.Y, 0);
        foot.LocalScale = new Vector3(width, Math.Min(width, box.Size.Y), 1); // what is flat has a flat shadow
    }
}
