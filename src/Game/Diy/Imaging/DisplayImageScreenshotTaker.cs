using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Diy.Imaging;

/// <summary>Photographs a picture as it lies behind a frame, far from everything else, so that nothing has to be hidden for it.</summary>
public sealed class DisplayImageScreenshotTaker : Component
{
    private const float UnitsPerWorldUnit = 100;
    private const int Height = 720; // dots

    [Setup] private Camera sceneCamera = null!; // disabled, and clear behind what it sees
    [Setup] private Sprite stand = null!;

    /// <param name="shown">Moved, sized and turned against the frame's middle.</param>
    /// <param name="frame">The frame's size on the interface.</param>
    public Picture TakeScreenshot(Image shown, Vector2 frame)
    {
        var (place, thing) = (Frame.Of(shown.Object), stand.Object);
        stand.Picture = shown.Picture;
        thing.LocalPosition = new Vector3(place.Position / UnitsPerWorldUnit, 0);
        thing.LocalScale = shown.Object.LocalScale * new Vector3(place.Size / shown.Picture!.Size, 1);
        thing.LocalAngle = shown.Object.LocalAngle;
        var (middle, half) = (Object.Position.Flat(), frame / (2 * UnitsPerWorldUnit));
        thing.Active = true;
        try { return sceneCamera.Capture((int)(Height * frame.X / frame.Y), Height, new Bounds(middle - half, middle + half), withInterface: false); }
        finally
        {
            thing.Active = false;
            stand.Picture = null;
        }
    }
}
