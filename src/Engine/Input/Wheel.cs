using System.Numerics;

namespace Engine.Input;

/// <summary>Lets the mouse wheel do what two fingers do: it puts them down around the pointer, and spreads them or turns them.</summary>
internal static class Wheel
{
    private const long FirstFinger = Pointer.Mouse - 1;
    private const long SecondFinger = Pointer.Mouse - 2;
    private const float StartDistance = 100; // pixels from the pointer
    private const float SpreadPerNotch = 1.08f;
    private const float TurnPerNotch = 5; // degrees
    private const int RestingFrames = 8; // then the fingers go up again

    private static Vector2 centre;
    private static float distance;
    private static float angle;
    private static int framesLeft;

    /// <summary>Upwards spreads, or turns against the clock.</summary>
    public static void Roll(float notches, bool isTurning)
    {
        if (Pointer.IsDown) return;
        if (framesLeft == 0)
        {
            (centre, distance, angle) = (Pointer.Position, StartDistance, 0);
            Pointer.Press(FirstFinger, centre - Arm);
            Pointer.Press(SecondFinger, centre + Arm);
        }
        framesLeft = RestingFrames;
        if (isTurning) angle += notches * TurnPerNotch;
        else distance *= MathF.Pow(SpreadPerNotch, notches);
        Pointer.Move(FirstFinger, centre - Arm);
        Pointer.Move(SecondFinger, centre + Arm);
    }

    public static void BeginFrame()
    {
        if (framesLeft == 0 || --framesLeft > 0) return;
        Pointer.Release(FirstFinger, centre - Arm);
        Pointer.Release(SecondFinger, centre + Arm);
    }

    private static Vector2 Arm
    {
        get
        {
            var (sin, cos) = MathF.SinCos(angle * (MathF.PI / 180));
            return distance * new Vector2(cos, sin);
        }
    }
}
