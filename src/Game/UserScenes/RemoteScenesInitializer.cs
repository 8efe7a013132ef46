using System.Text;
using Engine;
using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App;
using Game.App.Storing;

namespace Game.UserScenes;

/// <summary>
/// Loads the list of places from the content network, or from the copy of an earlier start. Exists until the game ends.
/// </summary>
[NotForPacks]
public sealed class RemoteScenesInitializer : Component
{
    private const string REMOTE_SCENES_DATA_REMOTE_KEY = "remotescenesdata";
    private const string REMOTE_SCENES_LIST_LABEL = "RemoteScenesData";
    private const string AVAILABLE_SCENES_FILE_NAME = "scene-availability.json";

    private static RemoteScenesInitializer? instance;
    private static State remoteSceneAvailabilityState;

    [Setup] private AssetReference<RemoteScenesList> remoteScenesDataRef;
    [Setup] private List<RemoteSceneData> offlineMapScenes = [];
    [Setup] private List<RemoteSceneData> offlineDiyHouseScenes = [];
    [Setup] private List<RemoteSceneData> offlineFestivalScenes = [];
    [Setup] private List<RemoteSceneData> offlineCityScenes = [];

    /// <summary>Raised when the list of places is loaded, or can't be loaded.</summary>
    public static event Action? OnLoadedEvent;

    public enum State { Uninitialized, Initializing, Initialized, Error }

    public static RemoteScenesInitializer? Instance => instance.Alive();

    public static RemoteScenesList? remoteScenesData { get; private set; }

    public static State state { get; private set; }

    /// <summary>Whether the game's own recipes, items and interactions are loaded. Places add theirs only afterwards.</summary>
    public static bool IsReadyToInitialize { get; private set; }

    /// <summary>Whether the list of places has changed since the last start.</summary>
    public static bool WasUpdated { get; private set; }

    /// <summary>Places that came with the game, which open without a network.</summary>
    public IEnumerable<RemoteSceneData> OfflineScenes =>
        [.. offlineDiyHouseScenes, .. offlineMapScenes, .. offlineFestivalScenes, .. offlineCityScenes];

    public static void MarkReadyToInitialize() => IsReadyToInitialize = true;

    protected override void OnStarted()
    {
        if (!this.TryKeepAcrossScenes(ref instance)) return;
        Scenes.ActiveChanged += OnSceneChanged;
        Download();
    }

    protected override void OnDestroyed() => Scenes.ActiveChanged -= OnSceneChanged;

    /// <summary>Requests whatever hasn't been requested yet or has failed to load.</summary>
    public void Download()
    {
        if (remoteSceneAvailabilityState is State.Uninitialized or State.Error) StartRoutine(DownloadSceneAvailability());
        if (state is State.Uninitialized or State.Error) StartRoutine(ActuallyDownload());
    }

    /// <summary>Called by <see cref="RemoteScenesList"/> when it has sorted all places into categories.</summary>
    public void OnInitialized()
    {
        state = State.Initialized;
        // Comes before the event, whose handlers ask which places are new.
        remoteScenesData?.Initialize();
        OnLoadedEvent.Raise();
    }

    public bool IsOfflineScene(RemoteSceneData scene) => OfflineScenes.Any(known => known.Name == scene.Name);

    private void OnSceneChanged(Scene scene) => Download();

    private IEnumerator<Wait> DownloadSceneAvailability()
    {
        remoteSceneAvailabilityState = State.Initializing;
        var request = AddressableDownloader.Network.Fetch($"{AddressablesRuntimeData.RemoteURL}/{AVAILABLE_SCENES_FILE_NAME}");
        yield return request;
        if (request.HasFailed)
            Log.Info($"RemoteScenesInitializer: can't download {AVAILABLE_SCENES_FILE_NAME}: {request.Failure!.Message}");
        var available = request.Result is { } file ? Read(file) : null;
        remoteSceneAvailabilityState = available is null ? State.Error : State.Initialized;
        if (available is null) available = ReadLocalCopy();
        else SaveLocalCopy(request.Result!);
        yield return Wait.Until(static () => remoteScenesData is not null);
        remoteScenesData!.OnAvailableSceneDownloaded(available);
    }

    private IEnumerator<Wait> ActuallyDownload()
    {
        state = State.Initializing;
        var catalogue = AddressableDownloader.Network.LoadCatalogue(
            $"{AddressablesRuntimeData.RemoteURL}/{REMOTE_SCENES_DATA_REMOTE_KEY}.json");
        yield return catalogue;
        StartRoutine(CheckIfDownloaded()); // has to check before the new version is downloaded
        if (!catalogue.HasFailed)
        {
            var update = AddressableDownloader.Network.Download(REMOTE_SCENES_LIST_LABEL, CancellationToken.None);
            var list = remoteScenesDataRef.Load();
            yield return update; // may add places to the list
            yield return list;
            if (list.Result is { } loaded)
            {
                remoteScenesData = loaded;
                StartRoutine(loaded.WaitForAvailableDownload(this));
                yield break;
            }
        }
        state = State.Error;
        OnLoadedEvent.Raise();
    }

    private static IEnumerator<Wait> CheckIfDownloaded()
    {
        var size = AddressableDownloader.Network.FindDownloadSize(REMOTE_SCENES_LIST_LABEL);
        yield return size;
        WasUpdated = size.Result > 0;
    }

    /// <summary>Returns null if the file is damaged.</summary>
    private static AvailableRemoteScenesList? Read(byte[] file) =>
        SerDes.DeserializeRawData<AvailableRemoteScenesList>(Encoding.UTF8.GetString(file), SerDes.EncodingType.JSON);

    /// <summary>Returns the copy of an earlier start. Without one, only places that came with the game can be played.</summary>
    private static AvailableRemoteScenesList ReadLocalCopy() =>
        SerDes.Deserialize<AvailableRemoteScenesList>(AVAILABLE_SCENES_FILE_NAME, SerDes.EncodingType.JSON)
        ?? new AvailableRemoteScenesList();

    private static void SaveLocalCopy(byte[] file)
    {
        try { SafeFile.Write(DataFolder.Resolve(AVAILABLE_SCENES_FILE_NAME), file); }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"RemoteScenesInitializer: can't save {AVAILABLE_SCENES_FILE_NAME}: {failure.Message}");
        }
    }
}
