using Engine.Objects;
using Game.App.Navigation;

namespace Game.Gallery;

/// <summary>Makes the <see cref="SceneNavigator"/> of the same object return to the scene from which the player came.</summary>
public sealed class OnlineGallerySceneNavigatorHelper : Component
{
    protected override void OnStarted() => Get<SceneNavigator>()?.TargetPreviousScene();
}
