using Engine.Objects;
using Engine.Storage;
using Game.App.Navigation;
using Game.App.Storing;

namespace Game.Map.Starting;

/// <summary>Makes the Play button lead to the map, or to a simpler map the first time.</summary>
public sealed class MainMenuSceneSetter : Component
{
    [Setup] private string firstTimeMainScene = "Main_Lite";
    [Setup] private string mainMenuScene = "Main";

    protected override void OnStarted()
    {
        if (Get<SceneNavigator>() is { } navigator)
            navigator.nextScene = Settings.GetFlag(StorageKeys.HAS_PRESSED_PLAY_BEFORE_STORAGE_KEY) ? mainMenuScene : firstTimeMainScene;
    }
}
