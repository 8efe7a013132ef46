using System.Text;
using Engine;
using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App;
using Game.App.Storing;

namespace Game.UserScenes;

/// <summary>
/// Learns which places there are to get: from the content network, or from what it said last time. Lasts as long as the game.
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

    /// <summary>The catalogue of places is here, or can't be had.</summary>
    public static event Action? OnLoadedEvent;

    public enum State { Uninitialized, Initializing, Initialized, Error }

    public static RemoteScenesInitializer? Instance => instance.Alive();

    public static RemoteScenesList? remoteScenesData { get; private set; }

    public static State state { get; private set; }

    /// <summary>The game has prepared whatever places need.</summary>
    public static bool IsReadyToInitialize { get; private set; }

    /// <summary>The makers have changed the catalogue since the last start.</summary>
    public static bool WasUpdated { get; private set; }

    /// <summary>Places that came with the game: they open without any network.</summary>
    public IEnumerable<RemoteSceneData> OfflineScenes => [.. offlineDiyHouseScenes, .. offlineMapScenes, .. offlineFestivalScenes, .. offlineCityScenes];

    public static void MarkReadyToInitialize() => IsReadyToInitialize = true;

    protected override void OnStarted()
    {
        if (!this.TryOutlastScenes(ref instance)) return;
        Scenes.ActiveChanged += OnSceneChanged;
        Download();
    }

    protected override void OnDestroyed() => Scenes.ActiveChanged -= OnSceneChanged;

    /// <summary>Asks the network for whatever it hasn't answered yet.</summary>
    public void Download()
    {
        if (remoteSceneAvailabilityState is State.Uninitialized or State.Error) StartRoutine(DownloadSceneAvailability());
        if (state is State.Uninitialized or State.Error) StartRoutine(ActuallyDownload());
    }

    /// <summary>The list has sorted all its places.</summary>
    public void OnInitialized()
    {
        state = State.Initialized;
        // Whoever hears of it asks at once what is new.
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
        if (request.HasFailed) Log.Info($"RemoteScenesInitializer: {request.Failure!.Message}");
        var available = request.Result is { } file ? Read(file) : null;
        remoteSceneAvailabilityState = available is null ? State.Error : State.Initialized;
        if (available is null) available = ReadLocalCopy();
        else KeepLocalCopy(request.Result!);
        yield return Wait.Until(static () => remoteScenesData is not null);
        remoteScenesData!.OnAvailableSceneDownloaded(available);
    }

    private IEnumerator<Wait> ActuallyDownload()
    {
        state = State.Initializing;
        var catalogue = AddressableDownloader.Network.LoadCatalogue($"{AddressablesRuntimeData.RemoteURL}/{REMOTE_SCENES_DATA_REMOTE_KEY}.json");
        yield return catalogue;
        StartRoutine(CheckIfDownloaded()); // asks before the news are fetched
        if (!catalogue.HasFailed)
        {
            var (news, list) = (AddressableDownloader.Network.Download(REMOTE_SCENES_LIST_LABEL, CancellationToken.None), remoteScenesDataRef.Load());
            yield return news; // it may bring places that nobody knew of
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

    /// <summary>A damaged file is as good as none.</summary>
    private static AvailableRemoteScenesList? Read(byte[] file) =>
        SerDes.DeserializeRawData<AvailableRemoteScenesList>(Encoding.UTF8.GetString(file), SerDes.EncodingType.JSON);

    /// <summary>Without any, only the places that came with the game can be played.</summary>
    private static AvailableRemoteScenesList ReadLocalCopy() =>
        SerDes.Deserialize<AvailableRemoteScenesList>(AVAILABLE_SCENES_FILE_NAME, SerDes.EncodingType.JSON) ?? new AvailableRemoteScenesList();

    private static void KeepLocalCopy(byte[] file)
    {
        try { SafeFile.Write(DataFolder.Resolve(AVAILABLE_SCENES_FILE_NAME), file); }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException) { Log.Warning($"RemoteScenesInitializer: not kept: {failure.Message}"); }
    }
}
