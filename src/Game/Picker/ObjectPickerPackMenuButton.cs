using Engine.Interface;
using Engine.Objects;
using Game.UserScenes;

namespace Game.Picker;

/// <summary>Offers the things of one pack. What isn't here yet is fetched first, if the player wants it.</summary>
public sealed class ObjectPickerPackMenuButton : Component
{
    [Setup] private bool isDiy;
    [Setup] private bool isLocal;
    [Setup] private RemoteSceneData? remoteSceneData;
    [Setup] private Image? packImage;
    [Setup] private Label[] nameTexts = [];
    [Setup] private List<SceneObject> selectedObjects = []; // shown while it is the one
    [Setup] private SceneObject? downloadBadge;

    private ObjectPickerPackMenu menu = null!;

    /// <summary>The player's own things.</summary>
    public bool IsDiy => isDiy;

    /// <summary>It came with the game.</summary>
    public bool IsLocal => isLocal;

    public RemoteSceneData? RemoteSceneData => remoteSceneData;

    /// <summary>What the pack goes by.</summary>
    public string SceneName => remoteSceneData?.sceneName ?? (isDiy ? ObjectPickerRedesigned.DIY_PACK_NAME : "");

    private bool IsHere => isLocal || RemoteScenesList.HasDownloadedScene(SceneName);

    protected override void OnCreated() => Get<Button>()!.OnClick += OnClick;

    protected override void OnEnabled() => ShowDownloadBadge();

    public void Initialize(ObjectPickerPackMenu menu, RemoteSceneData? pack = null)
    {
        this.menu = menu;
        remoteSceneData ??= pack;
        if (remoteSceneData is not { } shown) return;
        if (packImage is not null && shown.packImage is not null) packImage.Picture = shown.packImage;
        foreach (var text in nameTexts) text.Text = shown.Name;
        ShowDownloadBadge();
    }

    public void SetSelected() => Show(isSelected: true);

    public void SetDeselected() => Show(isSelected: false);

    private void ShowDownloadBadge() => downloadBadge?.Active = !isDiy && !IsHere;

    private void Show(bool isSelected)
    {
        foreach (var thing in selectedObjects) thing.Active = isSelected;
    }

    private void OnClick()
    {
        if (isDiy) menu.OnDiyPackSelected();
        else if (isLocal) menu.Choose(SceneName);
        else if (IsHere) menu.OnSceneDownloaded(SceneName);
        else menu.Offer(remoteSceneData!);
    }
}
