using Engine.Objects;
using Game.Diy.Imaging;

namespace Game.Diy.AugmentedReality;

/// <summary>Lets the camera beside it look for as long as this is shown.</summary>
public sealed class ARView : Component
{
    protected override void OnStarted() => Get<ARCamera>()!.EnableCamera(true);

    protected override void OnDisabled() => Get<ARCamera>()!.DisableCamera();
}
