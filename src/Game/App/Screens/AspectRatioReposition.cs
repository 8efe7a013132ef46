using System.Numerics;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Moves the object to another position while the screen's aspect ratio meets a condition.</summary>
public sealed class AspectRatioReposition : AspectRatioAdjustment
{
    [Setup] private SceneObject position = null!;

    private Vector3 distance;

    protected override void Apply()
    {
        var before = Object.LocalPosition;
        Object.Position = position.Position;
        distance = Object.LocalPosition - before;
    }

    protected override void Undo() => Object.LocalPosition -= distance;
}
