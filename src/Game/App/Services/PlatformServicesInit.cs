using Engine;
using Engine.Content;
using Engine.Objects;

namespace Game.App.Services;

/// <summary>Brings up the makers' services, and tries again in the next scene if they weren't there. Lasts as long as the game.</summary>
[NotForPacks]
public sealed class PlatformServicesInit : Component
{
    private static PlatformServicesInit? instance;
    private static State state;

    public enum State { Uninitialized, Initializing, Initialized }

    /// <summary>From here on, events are sent.</summary>
    public static bool HasInitialized => state == State.Initialized;

    protected override void OnStarted()
    {
        if (!this.TryOutlastScenes(ref instance)) return;
        Scenes.ActiveChanged += OnSceneChanged;
        Initialize();
    }

    protected override void OnDestroyed() => Scenes.ActiveChanged -= OnSceneChanged;

    public void Initialize()
    {
        if (state != State.Uninitialized) return;
        state = State.Initializing;
        OutsideServices.Platform.CheckDependencies().Then(OnChecked);
    }

    private void OnSceneChanged(Scene scene) => Initialize();

    private static void OnChecked(DependencyStatus status)
    {
        if (status == DependencyStatus.Available)
        {
            StartServices();
            return;
        }
        state = State.Uninitialized;
        Log.Error($"PlatformServicesInit: the services can't be used: {status}");
    }

    private static void StartServices()
    {
        OutsideServices.Analytics.StartCollecting();
        state = State.Initialized;
        RemoteConfigFetcher.Instance?.Initialize();
        // The token itself is nobody's business, not even the log's.
        OutsideServices.Platform.RequestInstallationToken().Completed += static load =>
        {
            if (!load.HasFailed) Log.Info("PlatformServicesInit: this installation has its token");
        };
    }
}
