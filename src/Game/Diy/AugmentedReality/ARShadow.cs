using Engine.Objects;

namespace Game.Diy.AugmentedReality;

/// <summary>The shadow of a character in augmented reality. It is only shown on devices that detect floors.</summary>
public sealed class ARShadow : Component
{
    [Setup] private SceneObject arShadow = null!;

    protected override void OnCreated() => HideShadow();

    [Operation]
    public void ShowShadow() => arShadow.Active = true;

    [Operation]
    public void HideShadow() => arShadow.Active = false;
}
