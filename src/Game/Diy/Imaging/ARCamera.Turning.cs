using System.Numerics;
using Engine.Drawing;

namespace Game.Diy.Imaging;

// A device may be turned while its camera looks. What is seen stays upright, and so does the photo.
public sealed partial class ARCamera
{
    private ScreenOrientation? currentOrientation; // as the picture on the screen stands; nothing while the camera is off

    /// <summary>It looks at the player, who finds her place before it as before a mirror. The photo is as others see her.</summary>
    private bool isFrontFacing => device is { IsFrontFacing: true } && !isARSupported;

    private void FollowRotation()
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
        title?.IsInMirror = isFrontFacing;
    }

    /// <summary>The camera is turned with the device, so its picture has to be turned back.</summary>
    private static void StandUp(PixelSheet photo)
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
