using Engine;
using Engine.Objects;
using Engine.Storage;
using Game.App.Navigation;
using Game.App.Storing;

namespace Game.Map.Starting;

/// <summary>Shows the splash screen while the next scene is loaded, and a loading screen between the two.</summary>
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

    /// <summary>Called at the end of the splash screen's animation.</summary>
    [Operation]
    public void OnSplashHidden()
    {
        // StartAnimation may raise the event before it returns.
        loadingScreen.OnShowEvent += OnLoadingScreenShown;
        loadingScreen.StartAnimation();
    }

    private void OnLoadingScreenShown()
    {
        loadingScreen.OnShowEvent -= OnLoadingScreenShown;
        sceneNavigator.ActivateScene();
    }
}
