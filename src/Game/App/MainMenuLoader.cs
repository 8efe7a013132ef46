using Engine.Objects;

namespace Game.App;

/// <summary>Gets the game ready behind the curtain of the main menu, then opens it, or follows a link that is waiting.</summary>
public sealed class MainMenuLoader : Component
{
    private const int FramesToGetReady = 7;

    [Setup] private LoadingScreen? loadingScreen;

    protected override void OnCreated()
    {
        if (loadingScreen is not null) loadingScreen.Object.Active = true;
        StartRoutine(LoadGame());
    }

    [Operation]
    public void HideLoadingScreen()
    {
        loadingScreen.Alive()?.AnimateHide();
        AndroidPerformanceTunerManager.Instance?.OnSceneLoaded();
    }

    private IEnumerator<Wait> LoadGame()
    {
        for (var frame = 0; frame < FramesToGetReady; frame++) yield return Wait.Frame;
        // Should the link lead nowhere, its navigator opens the curtain.
        if (ProcessDeepLinkManager.Instance is { IsDeepLinkActive: true } links) links.LoadDeepLinkedScene();
        else HideLoadingScreen();
    }
}
