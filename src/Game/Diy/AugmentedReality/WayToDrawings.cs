using Engine.Objects;

namespace Game.Diy.AugmentedReality;

/// <summary>Leads to what stands on its drawing, as soon as there is anything.</summary>
public sealed class WayToDrawings : Component
{
    [Setup] private SceneObject way = null!;

    protected override void OnEnabled() => way.Active = ARAvailabilityInitializer.Service.FindsPictures && CreateTrackingImages.TextureData.Count > 0;
}
