using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.UserScenes;

/// <summary>A piece of a wallpaper, a floor or a view, as much as fits into its frame.</summary>
public sealed class LookSample : Component
{
    private const float MostOfTheFrame = 0.75f;

    [Setup] private Sprite sprite = null!;

    /// <summary>Of a pattern, against its size on the wall. What would fill most of the frame is shown from top to bottom.</summary>
    [Setup] private float scale = 0.5f;

    public void Show(Picture? picture, Color paint)
    {
        if (picture is null) return;
        var room = Frame.Of(Object).Size;
        var unit = picture.Size.Y * scale < room.Y * MostOfTheFrame ? scale : room.Y / picture.Size.Y;
        (sprite.Picture, sprite.Tint, sprite.Pivot) = (picture, paint, new Vector2(0, picture.Size.Y));
        sprite.Size = room / (unit * Picture.UnitsPerWorldUnit);
        sprite.Object.LocalScale = new Vector3(unit * Picture.UnitsPerWorldUnit);
        sprite.Object.LocalPosition = new Vector3(Frame.Of(Object).Area.Min, 0);
    }
}
