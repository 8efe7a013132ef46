using Engine.Objects;
using Game.App;

namespace Game.Diy.Imaging;

/// <summary>Shows the button for photos, in scenes in which something can be made from them.</summary>
public sealed class CameraButtonManager : Component
{
    [Setup] private SceneObject? button;

    protected override void OnStarted() => button.Show(true);
}
