using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;

namespace Game.App.Touch;

/// <summary>Lets a character also be touched at a picture that reaches beyond its collider, such as a ponytail.</summary>
public sealed class TouchablePicture : Component
{
    /// <summary>Returns the collider of the character if the picture is at a point in the world; null otherwise.</summary>
    public Collider? FindColliderAt(Vector2 point)
    {
        var isVisible = Get<Sprite>() is { Enabled: true } && Get<Fade>() is not { Alpha: <= 0 };
        if (!isVisible || !Get<Sprite>()!.LocalBounds.Contains(Vector2.Transform(point, Object.FromWorld))) return null;
        return (FindAbove<ICharacter>() as Component)?.Get<Collider>();
    }
}
