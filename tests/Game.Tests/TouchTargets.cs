using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;

namespace Game.Tests;

/// <summary>Finds positions for random touches, and taps them.</summary>
internal static class TouchTargets
{
    /// <summary>Returns any pixel of the screen.</summary>
    public static Vector2 RandomPixel(Random random) => new Vector2(random.NextSingle(), random.NextSingle()) * Screen.Size;

    /// <summary>Returns all buttons and other controls that can be used at the moment.</summary>
    public static List<Control> FindControls() =>
        Scenes.All<Control>().FindAll(static control => control.IsUsable && control.FindAbove<Canvas>() is { Enabled: true });

    /// <summary>Returns the middle of an interface object, in world units.</summary>
    public static Vector2 GetMiddle(SceneObject part) => Vector2.Transform(Frame.Of(part).Area.Center, part.ToWorld);

    public static void Tap(HeadlessGame game, Vector2 pixel)
    {
        game.Press(pixel);
        game.RunFrame();
        game.Release();
        game.RunFrame();
    }
}
