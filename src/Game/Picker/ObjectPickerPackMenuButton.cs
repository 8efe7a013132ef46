using Engine.Interface;
using Engine.Objects;
using Game.UserScenes;

namespace Game.Picker;

/// <summary>Lists the items of a pack. If necessary, the pack is downloaded first, after a question.</summary>
public sealed class ObjectPickerPackMenuButton : Component
{
    [Setup] private bool isDiy;
    [Setup] private bool isLocal;
    [Setup] private RemoteSceneData? remoteSceneData;
    [Setup] private Image? packImage;
    [Setup] private Label[] nameTexts = [];
    [Setup] private List<SceneObject> selectedObjects = []; // shown while the pack is chosen
    [Setup] private SceneObject? downloadBadge;

    private ObjectPickerPackMenu menu = null!;

    /// <summary>Whether the button is for the player's own items.</summary>
    public bool IsDiy => isDiy;

    /// <summary>Whether the pack came with the game.</summary>
    public bool IsLocal => isLocal;

    public RemoteSceneData? RemoteSceneData => remoteSceneData;

    /// <summary>The scene name, which identifies the pack.</summary>
    public string SceneName => remoteSceneData?.sceneName ?? (isDiy ? ObjectPickerRedesigned.DIY_PACK_NAME : "");

    private bool IsOnDevice => isLocal || RemoteScenesList.HasDownloadedScene(SceneName);

    protected override void OnCreated() => Get<Button>()!.OnClick += OnClick;

    protected override void OnEnabled() => ShowDownloadBadge();

    public void Initialize(ObjectPickerPackMenu menu, RemoteSceneData? pack = null)
    {
        this.menu = menu;
        remoteSceneData ??= pack;
        if (remoteSceneData is not { } data) return;
        if (packImage is not null && data.packImage is not null) packImage.Picture = data.packImage;
        foreach (var text in nameTexts) text.Text = data.Name;
        ShowDownloadBadge();
    }

    public void SetSelected() => Show(isSelected: true);

    public void SetDeselected() => Show(isSelected: false);

    private void ShowDownloadBadge() => downloadBadge?.Active = !isDiy && !IsOnDevice;

    private void Show(bool isSelected)
    {
        foreach (var selectedObject in selectedObjects) selectedObject.Active = isSelected;
    }

    private void OnClick()
    {
        if (isDiy) menu.OnDiyPackSelected();
        else if (isLocal) menu.Choose(SceneName);
        else if (IsOnDevice) menu.OnSceneDownloaded(SceneName);
        else menu.AskToDownload(remoteSceneData!);
    }
}
