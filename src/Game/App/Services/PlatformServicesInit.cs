using Engine;
using Engine.Content;
using Engine.Objects;

namespace Game.App.Services;

/// <summary>Starts the online services. If they aren't available, tries again after each change of scene. Persists across scenes.</summary>
[NotForPacks]
public sealed class PlatformServicesInit : Component
{
    private static PlatformServicesInit? instance;
    private static State state;

    public enum State { Uninitialized, Initializing, Initialized }

    /// <summary>Whether the services have started, so that analytics events are sent.</summary>
    public static bool HasInitialized => state == State.Initialized;

    protected override void OnStarted()
    {
        if (!this.TryKeepAcrossScenes(ref instance)) return;
        Scenes.ActiveChanged += OnSceneChanged;
        Initialize();
    }

    protected override void OnDestroyed() => Scenes.ActiveChanged -= OnSceneChanged;

    public void Initialize()
    {
        if (state != State.Uninitialized) return;
        state = State.Initializing;
        ExternalServices.Platform.CheckDependencies().Then(OnChecked);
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
        ExternalServices.Analytics.StartCollecting();
        state = State.Initialized;
        RemoteConfigFetcher.Instance?.Initialize();
        // The token is secret and must not appear in the log.
        ExternalServices.Platform.RequestInstallationToken().Completed += static load =>
        {
            if (!load.HasFailed) Log.Info("PlatformServicesInit: an installation token was received");
        };
    }
}
