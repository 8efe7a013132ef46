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

    public void Show(Picture? picture, Color tint)
    {
        if (picture is null) return;
        var frameSize = Frame.Of(Object).Size;
        var pictureScale = picture.Size.Y * scale < frameSize.Y * FitThreshold ? scale : frameSize.Y / picture.Size.Y;
        sprite.Picture = picture;
        sprite.Tint = tint;
        sprite.Pivot = new Vector2(0, picture.Size.Y);
        sprite.Size = frameSize / (pictureScale * Picture.UnitsPerWorldUnit);
        sprite.Object.LocalScale = new Vector3(pictureScale * Picture.UnitsPerWorldUnit);
        sprite.Object.LocalPosition = new Vector3(Frame.Of(Object).Area.Min, 0);
    }
}
