using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Tests;

/// <summary>Where restless children put their fingers.</summary>
internal static class Finger
{
    /// <summary>On any pixel of the screen.</summary>
    public static Vector2 Anywhere(Random dice) => new Vector2(dice.NextSingle(), dice.NextSingle()) * Screen.Size;

    /// <summary>On one of all these: buttons and the like that answer just now.</summary>
    public static List<Control> FindControls() => Scenes.All<Control>().FindAll(static control => control.IsUsable && control.FindAbove<Canvas>() is { Enabled: true });

    /// <summary>On a part of the interface, as a place in the world.</summary>
    public static Vector2 MiddleOf(SceneObject part) => Vector2.Transform(Frame.Of(part).Area.Center, part.ToWorld);
}
