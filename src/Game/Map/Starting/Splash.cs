using Engine;
using Engine.Objects;
using Engine.Storage;
using Game.App.Navigation;
using Game.App.Storing;

namespace Game.Map.Starting;

/// <summary>Plays while the next scene loads, and lets the curtain fall between the two.</summary>
public sealed class Splash : Component
{
    [Setup] private SceneNavigator sceneNavigator = null!;
    [Setup] private LoadingScreen loadingScreen = null!;
    [Setup] private string firstTimeMainScene = "Main_Lite";
    [Setup] private ProcessDeepLinkManager? deepLinkManager;
    [Setup] private string sceneDeepLink = "";

    protected override void OnStarted()
    {
        Log.Info($"Receviced Intent Data = {sceneDeepLink}");
        if (sceneDeepLink != "")
        {
            Log.Info($"Opening the Link: {sceneDeepLink}");
            (deepLinkManager ?? ProcessDeepLinkManager.Instance)?.OpenDeepLink(sceneDeepLink);
        }
        else if (!Settings.GetFlag(StorageKeys.HAS_PRESSED_PLAY_BEFORE_STORAGE_KEY)) sceneNavigator.nextScene = firstTimeMainScene;
        sceneNavigator.LoadNextScene();
    }

    /// <summary>The end of the splash's clip.</summary>
    [Operation]
    public void OnSplashHidden()
    {
        // A curtain without a closing clip is closed within the call.
        loadingScreen.OnShowEvent += OnLoadingScreenShown;
        loadingScreen.StartAnimation();
    }

    private void OnLoadingScreenShown()
    {
        loadingScreen.OnShowEvent -= OnLoadingScreenShown;
        sceneNavigator.ActivateScene();
    }
}
