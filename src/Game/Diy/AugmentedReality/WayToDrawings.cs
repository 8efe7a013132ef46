using Engine.Objects;

namespace Game.Diy.AugmentedReality;

/// <summary>Shows the way to the scene of <see cref="ImageRecognitionCreator"/> if there are pictures that the device can detect.</summary>
public sealed class WayToDrawings : Component
{
    [Setup] private SceneObject way = null!;

    protected override void OnEnabled() =>
        way.Active = ARAvailabilityInitializer.Service.FindsPictures && CreateTrackingImages.TextureData.Count > 0;
}
