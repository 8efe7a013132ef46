using System.Numerics;
using Engine.Interface;

namespace Engine.Input;

/// <summary>
/// Scrolls the list under the pointer when the mouse wheel is turned. Anywhere else it simulates two fingers around the pointer,
/// which spread or turn.
/// </summary>
internal static class Wheel
{
    private const long FirstFinger = Pointer.Mouse - 1;
    private const long SecondFinger = Pointer.Mouse - 2;
    private const float StartDistance = 100; // pixels from the pointer to each finger
    private const float SpreadPerNotch = 1.08f;
    private const float TurnPerNotch = 5; // degrees
    private const int FramesUntilRelease = 8; // frames without a turn of the wheel after which the fingers are lifted

    private static Vector2 center;
    private static float distance;
    private static float angle;
    private static int framesLeft;

    /// <summary>Whether the two simulated fingers are down.</summary>
    public static bool IsTurning => framesLeft > 0;

    /// <summary>Handles a turn of the wheel. Upwards scrolls back, spreads the two fingers, or turns them anticlockwise.</summary>
    /// <param name="isShifted">Whether Shift is held: it turns the fingers, or scrolls sideways in a list that scrolls both ways.</param>
    public static void Roll(float notches, bool isShifted)
    {
        if (Pointer.IsDown) return;
        if (framesLeft == 0 && ScrollView.FindAt(Pointer.Position, isShifted) is { } list) list.Roll(notches, isShifted);
        else if (isShifted) Pinch(1, notches * TurnPerNotch);
        else Pinch(MathF.Pow(SpreadPerNotch, notches), 0);
    }

    /// <summary>Spreads the two simulated fingers by a factor, and turns them anticlockwise by an angle in degrees.</summary>
    public static void Pinch(float factor, float degrees)
    {
        if (framesLeft == 0)
        {
            center = Pointer.Position;
            distance = StartDistance;
            angle = 0;
            Pointer.Press(FirstFinger, center - Offset);
            Pointer.Press(SecondFinger, center + Offset);
        }
        framesLeft = FramesUntilRelease;
        angle += degrees;
        distance *= factor;
        Pointer.Move(FirstFinger, center - Offset);
        Pointer.Move(SecondFinger, center + Offset);
    }

    public static void BeginFrame()
    {
        if (framesLeft == 0 || --framesLeft > 0) return;
        Pointer.Release(FirstFinger, center - Offset);
        Pointer.Release(SecondFinger, center + Offset);
    }

    private static Vector2 Offset
    {
        get
        {
            var (sin, cos) = MathF.SinCos(angle * (MathF.PI / 180));
            return distance * new Vector2(cos, sin);
        }
    }
}
