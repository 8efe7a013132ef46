using System.Numerics;
using Engine.Input;
using Engine.Objects;

namespace Game.WorldModel.DiyObjects;

/// <summary>Lets two fingers scale the object that is selected in the scene editor. Its position doesn't change.</summary>
public sealed class PinchScale : Component
{
    private const float MinScale = 0.4f; // relative to the usual size
    private const float MaxScale = 2.5f;

    protected override void OnFrame()
    {
        if (Pointer.Pinch != 1 && Get<TouchSelectable>() is { IsSelected: true }) Scale(Pointer.Pinch);
    }

    /// <summary>Scales the object within the limits. One that is already beyond them doesn't jump, but can only be scaled back.</summary>
    public void Scale(float factor)
    {
        var size = MathF.Abs(Object.LocalScale.Y) / (Get<DIYObject>()?.DefaultScale ?? 1);
        var newSize = Math.Clamp(size * factor, Math.Min(size, MinScale), Math.Max(size, MaxScale));
        Object.LocalScale *= new Vector3(new Vector2(newSize / size), 1);
    }
}
