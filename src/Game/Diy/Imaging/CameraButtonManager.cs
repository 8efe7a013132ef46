using Engine.Objects;
using Game.App;

namespace Game.Diy.Imaging;

/// <summary>Where photos can be made into something there is a button for it, and nowhere else.</summary>
public sealed class CameraButtonManager : Component
{
    [Setup] private SceneObject? button;

    protected override void OnStarted() => button.Show(true);
}
