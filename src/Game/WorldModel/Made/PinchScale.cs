using System.Numerics;
using Engine.Input;
using Engine.Objects;

namespace Game.WorldModel.Made;

/// <summary>Lets two fingers make a thing larger and smaller that is chosen in the scene editor. It stays where it stands.</summary>
public sealed class PinchScale : Component
{
    private const float Smallest = 0.4f;
    private const float Largest = 2.5f;

    protected override void OnFrame()
    {
        if (Pointer.Pinch != 1 && Get<TouchSelectable>() is { IsSelected: true }) Scale(Pointer.Pinch);
    }

    public void Scale(float factor)
    {
        var size = Object.LocalScale;
        var wanted = Math.Clamp(MathF.Abs(size.Y) * factor, Smallest, Largest);
        Object.LocalScale = size * new Vector3(new Vector2(wanted / MathF.Abs(size.Y)), 1);
    }
}
