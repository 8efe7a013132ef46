using Engine.Drawing;

namespace Game.App.Screens;

/// <summary>Classifies the screen's aspect ratio.</summary>
public static class AspectRatioHandler
{
    private const float TabletAspect = 1.5f;

    public enum aspectRatios { sixteen, eighteen, iphone, ipad }

    /// <summary>Whether the screen is nearly square, as on a tablet.</summary>
    public static bool isIpadAspectRatio => Screen.Aspect < TabletAspect;

    public static aspectRatios GetCurrentAspectRatio() => Screen.Aspect switch
    {
        > 2 => aspectRatios.iphone,
        >= 1.98f => aspectRatios.eighteen,
        < TabletAspect => aspectRatios.ipad,
        _ => aspectRatios.sixteen,
    };
}
