using Engine.Objects;

namespace Game.Diy.AugmentedReality;

/// <summary>Shows the button to the scene of <see cref="ImageRecognitionCreator"/> if there are pictures that the device can detect.</summary>
public sealed class HiddenWithoutDrawings : Component
{
    [Setup] private SceneObject button = null!;

    protected override void OnEnabled() =>
        button.Active = ARAvailabilityInitializer.Service.FindsPictures && CreateTrackingImages.TextureData.Count > 0;
}
