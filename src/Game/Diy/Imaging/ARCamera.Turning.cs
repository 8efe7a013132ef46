using Engine.Drawing;

namespace Game.Diy.Imaging;

// A device may be turned while its camera looks. What is seen stays upright, and so does the photo.
public sealed partial class ARCamera
{
    private ScreenOrientation? currentOrientation; // as the picture on the screen stands; nothing while the camera is off

    private void FollowRotation()
    {
        if (currentOrientation == Screen.Orientation) return;
        currentOrientation = Screen.Orientation;
        image.Object.LocalAngle = currentOrientation switch
        {
            ScreenOrientation.LandscapeRight => 180,
            ScreenOrientation.Portrait => -90,
            ScreenOrientation.PortraitUpsideDown => 90,
            _ => 0,
        };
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
