using Engine.Content;
using Engine.Objects;

namespace Game.App.Services;

/// <summary>Fetches the values that the makers can change from afar, and tells whoever waits for them. Lasts as long as the game.</summary>
[NotForPacks]
public sealed class RemoteConfigFetcher : Component
{
    private static RemoteConfigFetcher? instance;

    [Setup] private bool debugMode;
    [Setup] private LiveBuildFlag? liveBuildFlag;

    private readonly List<Action> onInitializedCallbacks = [];
    private State state;

    public enum State { Uninitialized, Initializing, Initialized }

    public static RemoteConfigFetcher? Instance => instance.Alive();

    public bool HasInitialized => state == State.Initialized;

    protected override void OnCreated() => this.TryOutlastScenes(ref instance);

    /// <summary>Calls back once the values are known, or it is clear that those of last time have to do.</summary>
    public void Initialize(Action? callback = null)
    {
        if (HasInitialized)
        {
            callback.Raise();
            return;
        }
        RegisterOnInitializedCallback(callback);
        if (state == State.Uninitialized) StartRoutine(FetchDataAsync());
    }

    public void RegisterOnInitializedCallback(Action? callback)
    {
        if (callback is not null) onInitializedCallbacks.Add(callback);
    }

    private IEnumerator<Wait> FetchDataAsync()
    {
        state = State.Initializing;
        var fetch = OutsideServices.Configuration.Fetch(isFresh: debugMode || liveBuildFlag is not { IsLiveBuild: true });
        yield return fetch;
        // Whoever asks while the values take effect is told with the others.
        if (!fetch.HasFailed) yield return OutsideServices.Configuration.Activate();
        state = fetch.HasFailed ? State.Uninitialized : State.Initialized;
        foreach (var callback in onInitializedCallbacks.ToArray()) callback.Raise();
    }
}
