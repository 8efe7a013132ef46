using System.Numerics;
using Engine.Input;
using Engine.Objects;

namespace Game.WorldModel.Made;

/// <summary>Lets two fingers make a thing larger and smaller that is chosen in the scene editor. It stays where it stands.</summary>
public sealed class PinchScale : Component
{
    private const float Smallest = 0.4f; // against its usual size
    private const float Largest = 2.5f;

    protected override void OnFrame()
    {
        if (Pointer.Pinch != 1 && Get<TouchSelectable>() is { IsSelected: true }) Scale(Pointer.Pinch);
    }

    /// <summary>What is beyond the limits already can come back, and never leaps.</summary>
    public void Scale(float factor)
    {
        var size = MathF.Abs(Object.LocalScale.Y) / (Get<DIYObject>()?.UsualScale ?? 1);
        var wanted = Math.Clamp(size * factor, Math.Min(size, Smallest), Math.Max(size, Largest));
        Object.LocalScale *= new Vector3(new Vector2(wanted / size), 1);
    }
}
