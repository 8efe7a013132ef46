using Engine.Objects;

namespace Game.Map.Starting;

/// <summary>The very first thing: brings up the splash.</summary>
public sealed class SplashLoader : Component
{
    [Setup] private string splashSceneName = "Splash_BK";

    protected override void OnCreated() => Scenes.Load(splashSceneName);
}
