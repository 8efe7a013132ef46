using Engine.Objects;
using Game.App.Navigation;

namespace Game.Diy.AugmentedReality;

/// <summary>Makes the <see cref="SceneNavigator"/> beside it lead back to the scene that the player came from.</summary>
public sealed class ARSceneNavigatorHelper : Component
{
    protected override void OnStarted() => Get<SceneNavigator>()!.TargetPreviousScene();
}
