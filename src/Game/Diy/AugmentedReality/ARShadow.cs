using Engine.Objects;

namespace Game.Diy.AugmentedReality;

/// <summary>The shadow of what stands in the player's own room. It lies there only where there is a floor to lie on.</summary>
public sealed class ARShadow : Component
{
    [Setup] private SceneObject arShadow = null!;

    protected override void OnCreated() => HideShadow();

    [Operation]
    public void ShowShadow() => arShadow.Active = true;

    [Operation]
    public void HideShadow() => arShadow.Active = false;
}
