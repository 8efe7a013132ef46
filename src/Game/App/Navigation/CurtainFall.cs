using Engine.Objects;

namespace Game.App.Navigation;

/// <summary>Closes the curtain beside it whenever the player leaves the scene, and lets the next one in behind it.</summary>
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
        // Whoever holds the next scene back has plans of their own with the curtain.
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
