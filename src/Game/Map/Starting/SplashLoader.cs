using Engine.Objects;

namespace Game.Map.Starting;

/// <summary>Loads the splash screen's scene. This is the first component of the game to run.</summary>
public sealed class SplashLoader : Component
{
    [Setup] private string splashSceneName = "Splash_BK";

    protected override void OnCreated() => Scenes.Load(splashSceneName);
}
