using System.Numerics;
using Engine.Drawing;
using Engine.Input;
using Engine.Objects;

namespace Engine.Tests.Platform;

/// <summary>Follows the pointer while pressed, and rolls on for half a second after its release.</summary>
internal sealed class Ball : Component
{
    private bool isHeld;

    protected override void OnFrame()
    {
        var pointer = Camera.Main!.ScreenToWorld(Pointer.Position);
        if (Pointer.WentDown) isHeld = Vector2.Distance(pointer, new Vector2(Object.Position.X, Object.Position.Y)) < 0.5f;
        if (isHeld) Object.Position = new Vector3(pointer, 0);
        if (isHeld && Pointer.WentUp) StartRoutine(Roll());
    }

    private IEnumerator<Wait> Roll()
    {
        isHeld = false;
        yield return Wait.Seconds(0.5);
        Object.Position += Vector3.UnitX;
    }
}
