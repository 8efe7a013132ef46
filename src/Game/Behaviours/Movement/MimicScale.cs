using Engine.Objects;

namespace Game.Behaviours.Movement;

/// <summary>Gives the object the same scale as another one in each frame.</summary>
public sealed class MimicScale : Component
{
    [Setup] private SceneObject targetTransform = null!;

    protected override void OnFrame()
    {
        if (!targetTransform.IsDestroyed) Object.LocalScale = targetTransform.LocalScale;
    }
}
