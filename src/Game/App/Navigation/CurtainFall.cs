using Engine.Objects;

namespace Game.App.Navigation;

/// <summary>
/// Shows the object's loading screen when the player leaves the scene, and activates the next scene once it covers everything.
/// </summary>
public sealed class CurtainFall : Component
{
    private LoadingScreen curtain = null!;
    private SceneLoad? waiting;

    protected override void OnCreated()
    {
        curtain = Get<LoadingScreen>()!;
        curtain.OnShowEvent += LetIn;
        SceneNavigator.OnDepartureEvent += Close;
    }

    protected override void OnDestroyed()
    {
        curtain.OnShowEvent -= LetIn;
        SceneNavigator.OnDepartureEvent -= Close;
    }

    private void Close(SceneLoad load)
    {
        // If the next scene is held back already, that code shows the loading screen itself.
        if (load.IsAdded || !load.MayActivate || load.IsDone || curtain.IsClosed) return;
        load.MayActivate = false;
        waiting = load;
        curtain.StartAnimation();
    }

    private void LetIn()
    {
        waiting?.MayActivate = true;
        waiting = null;
    }
}
