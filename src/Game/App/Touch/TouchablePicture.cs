using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;

namespace Game.App.Touch;

/// <summary>Lets a character also be touched at a picture that reaches beyond its collider, such as a ponytail.</summary>
public sealed class TouchablePicture : Component
{
    private Picture? picture; // the one that was touched last
    private Pixel[] pixels = []; // of this picture

    /// <summary>Returns the collider of the character if the picture is visible at a point in the world; null otherwise.</summary>
    public Collider? FindColliderAt(Vector2 point)
    {
        if (Get<Sprite>() is not { Enabled: true, Picture: { } shown } sprite || Get<Fade>() is { Alpha: <= 0 }) return null;
        var area = sprite.LocalBounds;
        var position = Vector2.Transform(point, Object.FromWorld);
        if (!area.Contains(position) || IsTransparentAt(shown, (position - area.Min) / area.Size)) return null;
        return (FindAbove<ICharacter>() as Component)?.Get<Collider>();
    }

    /// <param name="position">From 0 to 1, from the lower left.</param>
    private bool IsTransparentAt(Picture shown, Vector2 position)
    {
        if (picture != shown) (picture, pixels) = (shown, shown.ReadPixels());
        var column = Math.Min((int)(position.X * shown.Width), shown.Width - 1);
        var row = Math.Min((int)(position.Y * shown.Height), shown.Height - 1);
        return pixels[row * shown.Width + column].A == 0;
    }
}
