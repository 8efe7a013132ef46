using Engine.Content;
using Engine.Interface;
using Engine.Objects;
using Game.App.Services;
using Game.App.Touch;

namespace Game.App.Navigation;

/// <summary>Loads another scene, often for a button. After the splash screen, all changes of scene use this component.</summary>
public sealed class SceneNavigator : Component, IContentChecked
{
    [Setup] private SceneLocation sceneLocation;
    [Setup] private bool shouldWaitOneFrame;
    [Setup] private LoadSceneMode loadSceneMode;
    [Setup] private bool loadAsync = true;
    [Setup] private bool shouldAutoActivate = true;

    private Routine? loadingRoutine;
    private bool _shouldAutoActivateAddressableScene;

    /// <summary>Raised before loading starts. Handlers may still change <see cref="nextScene"/>.</summary>
    public event Action? OnGoingToNavigateSceneEvent;

    /// <summary>Raised when an existing scene starts to load. Handlers may delay its activation.</summary>
    public static event Action<SceneLoad>? OnDepartureEvent;

    /// <summary>Raised when the scene can't be loaded. Handlers have to unlock everything that they locked for the change.</summary>
    public event Action? OnNavigationFailedEvent;

    public enum SceneLocation { Addressables, BuildSettings }

    /// <summary>The scene from which the last change started.</summary>
    public static string lastLoadedScene { get; private set; } = "";

    /// <summary>The name of the scene to load.</summary>
    [Setup] public string nextScene { get; set; } = "";

    public SceneLocation Location => sceneLocation;

    public bool ShouldLoadAsync => loadAsync;

    /// <summary>The current or last load.</summary>
    public SceneLoad? AsyncLoadOperation { get; private set; }

    private bool IsNavigating => loadingRoutine is { IsDone: false };

    protected override void OnCreated()
    {
        _shouldAutoActivateAddressableScene = shouldAutoActivate;
        Get<Button>()?.OnClick += LoadNextScene;
    }

    protected override void OnDestroyed() => Get<Button>()?.OnClick -= LoadNextScene;

    /// <summary>Loads <see cref="nextScene"/>. Further calls are ignored until that is done.</summary>
    [Operation]
    public void LoadNextScene()
    {
        if (!IsNavigating) loadingRoutine = StartRoutine(Navigate());
    }

    [Operation]
    public void LoadScene(string sceneName)
    {
        if (IsNavigating) return;
        nextScene = sceneName;
        LoadNextScene();
    }

    /// <summary>Sets the next scene to the one from which the player came, if that is known.</summary>
    public void TargetPreviousScene()
    {
        if (lastLoadedScene != "") nextScene = lastLoadedScene;
    }

    /// <summary>Activates the loaded scene, now or as soon as it is ready.</summary>
    [Operation]
    public void ActivateScene()
    {
        _shouldAutoActivateAddressableScene = true;
        AsyncLoadOperation?.CanActivate = true;
    }

    IEnumerable<string> IContentChecked.FindFaults(bool isInScene)
    {
        if (nextScene != "" && !new SceneSource().Has(nextScene))
            yield return $"{Path} leads to \"{nextScene}\", and there is no such scene";
    }

    private IEnumerator<Wait> Navigate()
    {
        lastLoadedScene = Scenes.Active.Name;
        if (shouldWaitOneFrame) yield return Wait.Frame;
        if (Scenes.IsChanging)
        {
            OnNavigationFailed();
            yield break;
        }
        OnGoingToNavigateSceneEvent.Raise();
        var load = AsyncLoadOperation = Scenes.Load(
            nextScene, loadSceneMode == LoadSceneMode.Additive, _shouldAutoActivateAddressableScene);
        if (Scenes.Exists(nextScene)) OnDepartureEvent.Raise(load);
        yield return load;
        if (load.HasFailed) OnNavigationFailed();
        else AndroidPerformanceTunerManager.Instance?.OnSceneLoading();
        yield return Wait.Frame;
    }

    private void OnNavigationFailed()
    {
        OnNavigationFailedEvent.Raise();
        // Another change of scene, or the place that is still being built, enables the input later.
        if (Scenes.IsChanging || !LoadingScreen.TryHideAll()) return;
        InputHandler.Instance?.EnableInputs = true;
    }
}
