using Engine.Objects;
using Game.Diy.Imaging;

namespace Game.Diy.AugmentedReality;

/// <summary>Runs the <see cref="ARCamera"/> beside it for as long as the object is active.</summary>
public sealed class ARView : Component
{
    protected override void OnStarted() => Get<ARCamera>()!.EnableCamera(true);

    protected override void OnDisabled() => Get<ARCamera>()!.DisableCamera();
}
