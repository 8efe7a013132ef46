using Engine.Objects;

namespace Game.App.Navigation;

/// <summary>
/// Shows the object's loading screen when the player leaves the scene, and activates the next scene once it covers everything.
/// </summary>
public sealed class CurtainFall : Component
{
    private LoadingScreen loadingScreen = null!;
    private SceneLoad? waiting;

    protected override void OnCreated()
    {
        loadingScreen = Get<LoadingScreen>()!;
        loadingScreen.OnShowEvent += ActivateNextScene;
        SceneNavigator.OnDepartureEvent += Close;
    }

    protected override void OnDestroyed()
    {
        loadingScreen.OnShowEvent -= ActivateNextScene;
        SceneNavigator.OnDepartureEvent -= Close;
    }

    private void Close(SceneLoad load)
    {
        // If the next scene is held back already, that code shows the loading screen itself.
        if (load.IsAdded || !load.MayActivate || load.IsDone || loadingScreen.IsCoveringScreen) return;
        load.MayActivate = false;
        waiting = load;
        loadingScreen.StartAnimation();
    }

    private void ActivateNextScene()
    {
        waiting?.MayActivate = true;
        waiting = null;
    }
}
