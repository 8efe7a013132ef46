using Engine.Objects;
using Game.App.Navigation;

namespace Game.Gallery;

/// <summary>Makes the navigator beside it lead back to where the player came from.</summary>
public sealed class OnlineGallerySceneNavigatorHelper : Component
{
    protected override void OnStarted() => Get<SceneNavigator>()?.LeadBack();
}
