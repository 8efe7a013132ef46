using Engine.Objects;

namespace Game.Diy.AugmentedReality;

/// <summary>Takes a button away that leads to augmented reality.</summary>
public sealed class HideArButton : Component
{
    protected override void OnEnabled() => Object.Destroy();
}
