using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.UserScenes;

/// <summary>Shows as much of a wallpaper, floor or landscape as fits into its frame.</summary>
public sealed class LookSample : Component
{
    private const float FitThreshold = 0.75f;

    [Setup] private Sprite sprite = null!;

    /// <summary>The scale of a pattern compared with the wall. Pictures that would fill most of the frame get its height instead.</summary>
    [Setup] private float scale = 0.5f;

    public void Show(Picture? picture, Color paint)
    {
        if (picture is null) return;
        var room = Frame.Of(Object).Size;
        var unit = picture.Size.Y * scale < room.Y * FitThreshold ? scale : room.Y / picture.Size.Y;
        (sprite.Picture, sprite.Tint, sprite.Pivot) = (picture, paint, new Vector2(0, picture.Size.Y));
        sprite.Size = room / (unit * Picture.UnitsPerWorldUnit);
        sprite.Object.LocalScale = new Vector3(unit * Picture.UnitsPerWorldUnit);
        sprite.Object.LocalPosition = new Vector3(Frame.Of(Object).Area.Min, 0);
    }
}
