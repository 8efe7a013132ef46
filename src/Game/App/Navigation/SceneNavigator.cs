using Engine.Content;
using Engine.Interface;
using Engine.Objects;
using Game.App.Services;
using Game.App.Touch;

namespace Game.App.Navigation;

/// <summary>Leads to another scene. Every change of scene goes through one of these, often on a button.</summary>
public sealed class SceneNavigator : Component, IContentChecked
{
    [Setup] private SceneLocation sceneLocation;
    [Setup] private bool shouldWaitOneFrame;
    [Setup] private LoadSceneMode loadSceneMode;
    [Setup] private bool loadAsync = true;
    [Setup] private bool shouldAutoActivate = true;

    private Routine? loading;
    private bool _shouldAutoActivateAddressableScene;

    /// <summary>Just before the load begins; listeners may still change where it leads.</summary>
    public event Action? OnGoingToNavigateSceneEvent;

    /// <summary>The next scene is on its way, and may still be held back.</summary>
    public static event Action<SceneLoad>? OnDepartureEvent;

    /// <summary>The way was blocked: the player stays here, and whatever was locked for the journey must open again.</summary>
    public event Action? OnNavigationFailedEvent;

    public enum SceneLocation { Addressables, BuildSettings }

    /// <summary>The scene that was left last.</summary>
    public static string lastLoadedScene { get; private set; } = "";

    /// <summary>Where it leads.</summary>
    [Setup] public string nextScene { get; set; } = "";

    public SceneLocation Location => sceneLocation;

    public bool ShouldLoadAsync => loadAsync;

    /// <summary>The load under way or the last one.</summary>
    public SceneLoad? AsyncLoadOperation { get; private set; }

    private bool IsNavigating => loading is { IsDone: false };

    protected override void OnCreated()
    {
        _shouldAutoActivateAddressableScene = shouldAutoActivate;
        Get<Button>()?.OnClick += LoadNextScene;
    }

    protected override void OnDestroyed() => Get<Button>()?.OnClick -= LoadNextScene;

    /// <summary>Sets off. A second call on the way, such as a child's double tap, changes nothing.</summary>
    [Operation]
    public void LoadNextScene()
    {
        if (!IsNavigating) loading = StartRoutine(Loading());
    }

    [Operation]
    public void LoadScene(string sceneName)
    {
        if (IsNavigating) return;
        nextScene = sceneName;
        LoadNextScene();
    }

    /// <summary>From now on it leads to wherever the player came from, if that is known.</summary>
    public void LeadBack()
    {
        if (lastLoadedScene != "") nextScene = lastLoadedScene;
    }

    /// <summary>Lets the loaded scene take over, now or as soon as it is ready.</summary>
    [Operation]
    public void ActivateScene()
    {
        _shouldAutoActivateAddressableScene = true;
        AsyncLoadOperation?.MayActivate = true;
    }

    IEnumerable<string> IContentChecked.FindFaults(bool isInScene)
    {
        if (nextScene != "" && !new SceneSource().Has(nextScene)) yield return $"{Path} leads to \"{nextScene}\", and there is no such scene";
    }

    private IEnumerator<Wait> Loading()
    {
        lastLoadedScene = Scenes.Active.Name;
        if (shouldWaitOneFrame) yield return Wait.Frame;
        if (Scenes.IsChanging)
        {
            StayHere();
            yield break;
        }
        OnGoingToNavigateSceneEvent.Raise();
        var load = AsyncLoadOperation = Scenes.Load(nextScene, loadSceneMode == LoadSceneMode.Additive, _shouldAutoActivateAddressableScene);
        if (Scenes.Exists(nextScene)) OnDepartureEvent.Raise(load);
        yield return load;
        if (load.HasFailed) StayHere();
        else AndroidPerformanceTunerManager.Instance?.OnSceneLoading();
        yield return Wait.Frame;
    }

    private void StayHere()
    {
        OnNavigationFailedEvent.Raise();
        // Another journey is under way, or the place here isn't ready yet: those decide.
        if (Scenes.IsChanging || !LoadingScreen.OpenAll()) return;
        InputHandler.Instance?.EnableInputs = true;
    }
}
