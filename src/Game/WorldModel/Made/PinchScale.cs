using System.Numerics;
using Engine.Input;
using Engine.Objects;

namespace Game.WorldModel.Made;

/// <summary>Lets two fingers scale the object that is selected in the scene editor. Its position doesn't change.</summary>
public sealed class PinchScale : Component
{
    private const float Smallest = 0.4f; // relative to the usual size
    private const float Largest = 2.5f;

    protected override void OnFrame()
    {
        if (Pointer.Pinch != 1 && Get<TouchSelectable>() is { IsSelected: true }) Scale(Pointer.Pinch);
    }

    /// <summary>Scales the object within the limits. One that is already beyond them doesn't jump, but can only be scaled back.</summary>
    public void Scale(float factor)
    {
        var size = MathF.Abs(Object.LocalScale.Y) / (Get<DIYObject>()?.UsualScale ?? 1);
        var wanted = Math.Clamp(size * factor, Math.Min(size, Smallest), Math.Max(size, Largest));
        Object.LocalScale *= new Vector3(new Vector2(wanted / size), 1);
    }
}
