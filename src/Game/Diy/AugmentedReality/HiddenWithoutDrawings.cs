using Engine.Objects;

namespace Game.Diy.AugmentedReality;

/// <summary>Shows the button to the scene of <see cref="ImageRecognitionCreator"/> if the device can detect any pictures.</summary>
public sealed class HiddenWithoutDrawings : Component
{
    [Setup] private SceneObject button = null!;

    protected override void OnEnabled() =>
        button.Active = ARAvailabilityInitializer.Service.FindsPictures && CreateTrackingImages.TextureData.Count > 0;
}
