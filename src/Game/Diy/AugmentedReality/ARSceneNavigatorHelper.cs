using Engine.Objects;
using Game.App.Navigation;

namespace Game.Diy.AugmentedReality;

/// <summary>On a way back: it leads to wherever the player came from.</summary>
public sealed class ARSceneNavigatorHelper : Component
{
    protected override void OnStarted() => Get<SceneNavigator>()!.LeadBack();
}
