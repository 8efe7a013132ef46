using Engine;
using Engine.Objects;
using Game.App.Navigation;
using Game.App.Screens;
using Game.UserScenes;
using Game.WorldModel.DiyObjects;

namespace Game.Picker;

/// <summary>The menu in which players choose whose items are listed: their own, those of the house, or those of a pack.</summary>
public sealed class ObjectPickerPackMenu : Component
{
    private const float ItemsTimeout = 10; // seconds, for the items of a downloaded pack

    [Setup] private ObjectPickerPackMenuButton? buttonPrefab;
    [Setup] private SceneObject packButtonparent = null!;
    [Setup] private SceneToPremadeObjectsList sceneToPremadeObjectsList = null!;
    [Setup] private ConfirmOverlay? sceneDownloadConfirmation;
    [Setup] private Trellum.UI.Overlay? pleaseWaitOverlay;
    [Setup] private SceneObject? selectedTabButton; // shown together with the menu

    private readonly Dictionary<string, ObjectPickerPackMenuButton> sceneToPackMenuButtonMap = [];
    private RemoteSceneData? currentlyScelectedRemoteSceneData;
    private Routine? waiting;

    /// <summary>Raised when a pack was chosen, but not the player's own items.</summary>
    public static event Action? OnDefaultPackSelectedEvent;

    public static event Action? OnDiyPackSelectedEvent;

    /// <summary>Raised with the scene name of the pack whose items are to be listed.</summary>
    public static event Action<string>? OnNewPackDownloaded;

    /// <summary>The scene name of the chosen pack.</summary>
    public static string CurrentPack { get; private set; } = "";

    protected override void OnEnabled()
    {
        selectedTabButton?.Active = true;
        sceneToPackMenuButtonMap.GetValueOrDefault(ObjectPickerRedesigned.DIY_PACK_NAME)?.Object.Active =
            ObjectPicker.ObjectInstance is { HasOwnItems: true } || !PlaceName.Current.IsOwnHouse; // it is the default pack in other places
        AddRemotePacks();
    }

    protected override void OnDisabled() => selectedTabButton?.Active = false;

    /// <summary>Registers the items of packs that came with the game.</summary>
    public void Initialize()
    {
        foreach (var button in packButtonparent.AllBelow<ObjectPickerPackMenuButton>(inactiveToo: true))
        {
            if (!sceneToPackMenuButtonMap.TryAdd(button.SceneName, button)) continue;
            button.Initialize(this);
            if (button is { IsLocal: true, RemoteSceneData: { } pack } && !sceneToPremadeObjectsList.HasScene(pack.sceneName))
                sceneToPremadeObjectsList.AddNewScene(pack.sceneName, pack.premadeObejctsRef, isDownloaded: true);
        }
    }

    /// <summary>Chooses a pack by its scene name, without the player having pressed its button.</summary>
    public void SetCurrentScene(string sceneName)
    {
        SetCurrentPack(sceneName);
        if (sceneName == ObjectPickerRedesigned.DIY_PACK_NAME) OnDiyPackSelected();
        else OnDefaultPackSelected();
    }

    [Operation]
    public void OnDiyPackSelected()
    {
        OnDiyPackSelectedEvent.Raise();
        Object.Active = false;
        SetCurrentPack(ObjectPickerRedesigned.DIY_PACK_NAME);
    }

    [Operation]
    public void OnDefaultPackSelected()
    {
        OnDefaultPackSelectedEvent.Raise();
        Object.Active = false;
    }

    public void OnLocalPackSelected(string sceneName)
    {
        OnNewPackDownloaded.Raise(sceneName);
        SetCurrentPack(sceneName);
    }

    public void Choose(string sceneName)
    {
        OnLocalPackSelected(sceneName);
        OnDefaultPackSelected();
    }

    /// <summary>Asks whether to download a pack. The menu stays open behind the question.</summary>
    public void AskToDownload(RemoteSceneData pack)
    {
        if (sceneDownloadConfirmation is not { } dialog) return;
        dialog.Show(
            callback: () => OnDownloadConfirmed(pack), message: pack.Name, title: "Download Scene",
            imageType: ConfirmOverlay.ImageType.Rectangle);
        dialog.Get<SceneDownloadConfirmationOverlay>()?.Show(pack);
    }

    public void OnDownloadConfirmed(RemoteSceneData sceneData)
    {
        currentlyScelectedRemoteSceneData = sceneData;
        AddressableDownloader.DownloadAddressableAsset(sceneData.label, OnSceneDownloaded, sceneData.CatalogPath);
    }

    /// <summary>Chooses a downloaded pack as soon as its items are known.</summary>
    public void OnSceneDownloaded(string sceneName)
    {
        StopRoutine(waiting);
        if (sceneToPremadeObjectsList.HasScene(sceneName)) CreatePackFromDownloadedScene(sceneName);
        else waiting = StartRoutine(WaitAndCreatePack(sceneName));
    }

    /// <summary>Called when the download has finished, perhaps more than once.</summary>
    private void OnSceneDownloaded()
    {
        if (currentlyScelectedRemoteSceneData is not { } pack) return;
        currentlyScelectedRemoteSceneData = null;
        RemoteScenesInitializer.remoteScenesData?.OnSceneDownloaded(pack.sceneName, () => OnSceneDownloaded(pack.sceneName));
    }

    private void CreatePackFromDownloadedScene(string sceneName)
    {
        Log.Info($"CreateNewButtonPacksFromDownloadedScene - {sceneName}");
        Choose(sceneName);
    }

    private IEnumerator<Wait> WaitAndCreatePack(string sceneName)
    {
        pleaseWaitOverlay?.Show();
        var end = Time.Real + ItemsTimeout;
        try { yield return Wait.Until(() => sceneToPremadeObjectsList.HasScene(sceneName) || Time.Real > end); }
        finally { pleaseWaitOverlay?.Dismiss(); }
        if (sceneToPremadeObjectsList.HasScene(sceneName)) CreatePackFromDownloadedScene(sceneName);
    }

    private void SetCurrentPack(string sceneName)
    {
        sceneToPackMenuButtonMap.GetValueOrDefault(CurrentPack)?.SetDeselected();
        CurrentPack = sceneName;
        sceneToPackMenuButtonMap.GetValueOrDefault(sceneName)?.SetSelected();
    }

    /// <summary>Adds houses that can be downloaded, as soon as the content network has listed them.</summary>
    private void AddRemotePacks()
    {
        if (buttonPrefab is null) return;
        foreach (var pack in RemoteScenesInitializer.remoteScenesData?.AvailableDiyHouseScenes ?? [])
        {
            if (pack.packImage is null || sceneToPackMenuButtonMap.ContainsKey(pack.sceneName)) continue;
            var button = buttonPrefab.Object.Copy(packButtonparent).Get<ObjectPickerPackMenuButton>()!;
            button.Initialize(this, pack);
            sceneToPackMenuButtonMap.Add(pack.sceneName, button);
            if (pack.sceneName == CurrentPack) button.SetSelected();
        }
    }
}
