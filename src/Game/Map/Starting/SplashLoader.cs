using Engine.Objects;

namespace Game.Map.Starting;

/// <summary>Loads the splash screen's scene when the game starts.</summary>
public sealed class SplashLoader : Component
{
    [Setup] private string splashSceneName = "Splash_BK";

    protected override void OnCreated() => Scenes.Load(splashSceneName);
}
