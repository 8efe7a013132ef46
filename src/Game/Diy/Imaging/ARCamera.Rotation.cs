using System.Numerics;
using Engine.Drawing;

namespace Game.Diy.Imaging;

// Keeps the camera's picture and the photo upright when the device is rotated.
public sealed partial class ARCamera
{
    private ScreenOrientation? currentOrientation; // the orientation for which the picture is rotated; null while the camera is off

    /// <summary>Whether the camera faces the player. Its picture on the screen is mirrored then, the photo isn't.</summary>
    private bool isFrontFacing => device is { IsFrontFacing: true } && !isARSupported;

    private void UpdateRotation()
    {
        if (currentOrientation == Screen.Orientation) return;
        currentOrientation = Screen.Orientation;
        var angle = currentOrientation switch
        {
            ScreenOrientation.LandscapeRight => 180,
            ScreenOrientation.Portrait => -90,
            ScreenOrientation.PortraitUpsideDown => 90,
            _ => 0,
        };
        image.Object.LocalAngle = isFrontFacing ? -angle : angle;
        image.Object.LocalScale = new Vector3(isFrontFacing ? -1 : 1, 1, 1);
        title?.IsMirrored = isFrontFacing;
    }

    /// <summary>Rotates a photo upright: the camera was rotated together with the device.</summary>
    private static void RotateUpright(PixelBuffer photo)
    {
        switch (Screen.Orientation)
        {
            case ScreenOrientation.LandscapeRight:
                photo.RotateTexture(clockwise: true);
                photo.RotateTexture(clockwise: true);
                break;
            case ScreenOrientation.Portrait:
                photo.RotateTexture(clockwise: true);
                break;
            case ScreenOrientation.PortraitUpsideDown:
                photo.RotateTexture(clockwise: false);
                break;
        }
    }
}
