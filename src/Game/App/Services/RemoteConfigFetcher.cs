using Engine.Content;
using Engine.Objects;

namespace Game.App.Services;

/// <summary>Fetches the remote configuration once. Persists across scenes.</summary>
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

    protected override void OnCreated() => this.TryKeepAcrossScenes(ref instance);

    /// <summary>Fetches the values if necessary. Calls back once they are available, or once fetching has failed.</summary>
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
        var fetch = ExternalServices.Configuration.Fetch(isFresh: debugMode || liveBuildFlag is not { IsLiveBuild: true });
        yield return fetch;
        // The state changes after activation, so that callbacks registered meanwhile are called as well.
        if (!fetch.HasFailed) yield return ExternalServices.Configuration.Activate();
        state = fetch.HasFailed ? State.Uninitialized : State.Initialized;
        foreach (var callback in onInitializedCallbacks.ToArray()) callback.Raise();
    }
}
