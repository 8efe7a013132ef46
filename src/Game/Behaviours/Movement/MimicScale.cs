using Engine.Objects;

namespace Game.Behaviours.Movement;

/// <summary>Grows and shrinks with another object.</summary>
public sealed class MimicScale : Component
{
    [Setup] private SceneObject targetTransform = null!;

    protected override void OnFrame()
    {
        if (!targetTransform.IsGone) Object.LocalScale = targetTransform.LocalScale;
    }
}
