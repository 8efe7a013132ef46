using Engine.Objects;

namespace Game.Diy.AugmentedReality;

/// <summary>Destroys its object, a button that leads to augmented reality.</summary>
public sealed class HideArButton : Component
{
    protected override void OnEnabled() => Object.Destroy();
}
