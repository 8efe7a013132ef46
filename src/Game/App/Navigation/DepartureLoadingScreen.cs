using Engine.Objects;

namespace Game.App.Navigation;

/// <summary>
/// Shows the object's loading screen when the player leaves the scene, and activates the next scene once it covers everything.
/// </summary>
public sealed class DepartureLoadingScreen : Component
{
    private LoadingScreen loadingScreen = null!;
    private SceneLoad? heldLoad;

    protected override void OnCreated()
    {
        loadingScreen = Get<LoadingScreen>()!;
        loadingScreen.OnShowEvent += ActivateNextScene;
        SceneNavigator.OnDepartureEvent += ShowLoadingScreen;
    }

    protected override void OnDestroyed()
    {
        loadingScreen.OnShowEvent -= ActivateNextScene;
        SceneNavigator.OnDepartureEvent -= ShowLoadingScreen;
    }

    private void ShowLoadingScreen(SceneLoad load)
    {
        // If other code already delays the next scene, it also shows the loading screen.
        if (load.IsAdded || !load.CanActivate || load.IsDone || loadingScreen.IsCoveringScreen) return;
        load.CanActivate = false;
        heldLoad = load;
        loadingScreen.StartAnimation();
    }

    private void ActivateNextScene()
    {
        heldLoad?.CanActivate = true;
        heldLoad = null;
    }
}
