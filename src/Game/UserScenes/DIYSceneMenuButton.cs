/*
 * Shows one saved scene in the scene menu and passes the player's taps on to callbacks. Draw has
 * to run first, because it sets the file name from which the save name, the pictures and the
 * upload state are worked out. After that a ScrollViewCuller shows and hides the tile, which loads
 * its picture or lets it go. The upload button follows the gallery's change event, and an upload
 * stays subscribed to the uploader's response event until this scene's own response arrives or the
 * tile is destroyed.
 */
using System.Numerics;
using Backend.Records;
using Engine.Animation;
using Engine.Content;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Screens;
using Game.App.Storing;
using Game.GalleryClient;
using static Game.GalleryClient.ObjectDataToUpload;

namespace Game.UserScenes;

/// <summary>The tile of an own scene in the menu.</summary>
[NotForPacks]
public sealed class DIYSceneMenuButton : Component, IScrollViewCulled
{
    [Setup] private SceneObject child = null!;
    [Setup] private Label text = null!;
    [Setup] private Button selectButton = null!;
    [Setup] private Button deleteButton = null!;
    [Setup] private Button uploadButton = null!;
    [Setup] private Button nameEditButton = null!;
    [Setup] private Image? thumbnailDisplay;
    [Setup] private Animator? animator;

    private string fileName = "";
    /// <summary>
    /// Starts as false, so a first call of Show(false) does nothing and a first Show(true) loads
    /// the picture.
    /// </summary>
    private bool isVisible;
    /// <summary>
    /// Worked out by ShowUploadState, handed to the upload callback, and read again when the
    /// response arrives.
    /// </summary>
    private ObjectUploadingState currentUploadState;
    private Action<string>? onSelectCallback;
    private Action<string>? onDeleteCallback;
    private Action<string>? onRenameCallback;
    private Action<string, List<Picture>, ObjectUploadingState>? onUploadCallback;

    /// <summary>Raised when the upload button of any scene is pressed.</summary>
    public static event Action? OnUploadButtonPressedEvent;

    /// <summary>
    /// Derived from fileName at each use, so it is only meaningful after Draw.
    /// </summary>
    private string SaveName => DIYSceneCoordinator.GetSaveName(fileName);

    protected override void OnCreated()
    {
        selectButton.OnClick += OnSelect;
        deleteButton.OnClick += OnDelete;
        uploadButton.OnClick += OnUpload;
        nameEditButton.OnClick += OnRename;
        // This event is static and would keep a destroyed tile reachable, so OnDestroyed has to
        // unsubscribe.
        UploadedObjectLibrary.OnGalleryChangedEvent += ShowUploadState;
    }

    protected override void OnDestroyed()
    {
        UploadedObjectLibrary.OnGalleryChangedEvent -= ShowUploadState;
        // Subscribed only by OnUpload. Removing a handler that isn't there does nothing, so no
        // check is needed for tiles that never uploaded.
        DIYObjectUploader.OnReturnUploadResponseEvent -= DisableUploadButton;
        TextureMemoryManager.ReleaseAllAsync(Object);
    }

    public void Draw(
        string name, Action<string> onSelected, Action<string> onDelete, Action<string, List<Picture>, ObjectUploadingState> onUpload,
        Action<string>? onRename)
    {
        // Must come before ShowUploadState, which reads this name both directly and through
        // SaveName.
        fileName = name;
        text.Text = DIYSceneCoordinator.GetDIYSceneDisplayName(name);
        ShowUploadState();
        onSelectCallback = onSelected;
        onDeleteCallback = onDelete;
        onUploadCallback = onUpload;
        // A null onRename keeps the callback of an earlier Draw, whereas the other callbacks are
        // replaced.
        onRenameCallback = onRename ?? onRenameCallback;
    }

    /// <summary>
    /// Changes the label, and also the gallery's record if the scene was uploaded. The file name
    /// stays as it is, so the pictures and the save name are still found.
    /// </summary>
    public void UpdateDIYSceneName(string displayName)
    {
        text.Text = displayName;
        if (!UploadedObjectLibrary.IsUploaded(SaveName, isScene: true)) return;
        UploadedObjectLibrary.SetInGameID(SaveName, displayName, isScene: true);
        ShowUploadState();
    }

    public void ResetButtonAnimations() => animator?.ShowReleased();

    public void ReturnToNormal() => animator?.ReturnToNormal();

    /// <summary>Acts as if the upload button had been pressed.</summary>
    public void ForceUpload() => OnUpload();

    bool IScrollViewCulled.isNull() => IsDestroyed;

    Vector2 IScrollViewCulled.GetPosition() => Object.Position.Flat();

    void IScrollViewCulled.Show(ScrollViewCuller culler) => Show(true);

    void IScrollViewCulled.Hide() => Show(false);

    /// <summary>Shows or hides the tile. Its picture is in memory only while the tile is visible.</summary>
    private void Show(bool on)
    {
        // Repeated calls with the same value stop here, so scrolling doesn't start another load
        // for a tile that is already visible.
        if (isVisible == on) return;
        isVisible = child.Active = on;
        // The picture is loaded by the name at that moment, and ShowPicture runs when the load has
        // finished, by which time the tile may be hidden or destroyed again.
        if (on) Loads.Start(() => DIYSceneSerializer.GetLatestPicture(fileName)).Then(ShowPicture);
        else TextureMemoryManager.ReleaseAllAsync(Object);
    }

    private void ShowPicture(Picture? picture)
    {
        if (picture is null) return;
        // Registers the picture under this tile's object, the same owner that Show(false) and
        // OnDestroyed release.
        TextureMemoryManager.Add(picture, Object);
        // Covers a late load: after Show(true), Show(false) and only then the end of the load,
        // isVisible is false, so the picture is given up at once instead of staying in memory
        // behind a hidden tile.
        if (isVisible && !IsDestroyed && thumbnailDisplay is not null) thumbnailDisplay.Picture = picture;
        else TextureMemoryManager.Remove(picture, Object);
    }

    /// <summary>
    /// Shows the upload button if the player made the scene, it has a picture, and the gallery doesn't have it in its present state.
    /// </summary>
    private void ShowUploadState()
    {
        // The gallery's state is text or null. No entry means a first upload (insert),
        // "downloaded" stays downloaded, and any other text means that an existing entry is
        // replaced (update).
        currentUploadState = UploadedObjectLibrary.GetState(SaveName, isScene: true) switch
        {
            null => ObjectUploadingState.insert,
            nameof(ObjectUploadingState.downloaded) => ObjectUploadingState.downloaded,
            _ => ObjectUploadingState.update,
        };
        // The picture is looked for only if the gallery allows the upload. That check waits for
        // pictures still being written, so it can hold up the caller for a moment.
        ShowUploadButton(UploadedObjectLibrary.CanBeUploaded(SaveName, isScene: true) && DIYSceneSerializer.HasLargePicture(fileName));
    }

    /// <summary>
    /// Even a scene that can be uploaded gets no button while the online gallery is inactive.
    /// </summary>
    private void ShowUploadButton(bool on) => uploadButton.Object.Active = on && OnlineGalleryStateManager.IsOnlineGalleryActive;

    private void OnSelect()
    {
        // Set before the callback, so that whatever the callback starts already finds this scene
        // as the current one.
        DownloadedScenesTracker.CurrentScene = fileName;
        onSelectCallback.Raise(fileName);
    }

    private void OnDelete() => onDeleteCallback.Raise(fileName);

    private void OnRename() => onRenameCallback.Raise(fileName);

    /// <summary>
    /// Also reached through ForceUpload, without a press and without a check that the upload button
    /// is showing.
    /// </summary>
    private void OnUpload()
    {
        OnUploadButtonPressedEvent.Raise();
        // The thumbnail comes first, then up to three large pictures, the newest first. Missing
        // ones are dropped, not left as gaps: without a thumbnail, the first entry is a large
        // picture. Code that receives the list therefore can't tell by position alone which kind
        // it has.
        var pictures = new[] { DIYSceneSerializer.GetThumbnailTexture(fileName) }
            .Concat(DIYSceneSerializer.GetDisplayImageTextures(fileName)).OfType<Picture>().ToList();
        // The tile holds these pictures too, so hiding or destroying it releases them along with
        // the one on display.
        foreach (var picture in pictures) TextureMemoryManager.Add(picture, Object);
        onUploadCallback.Raise(fileName, pictures, currentUploadState);
        // Removing before adding leaves a single subscription however often the button is pressed.
        // Otherwise two presses would run the handler twice for one response.
        DIYObjectUploader.OnReturnUploadResponseEvent -= DisableUploadButton;
        DIYObjectUploader.OnReturnUploadResponseEvent += DisableUploadButton;
    }

    /// <summary>Hides the upload button after this scene was uploaded. The event is also raised for other scenes and for items.</summary>
    private void DisableUploadButton(string response, bool showsProgress)
    {
        // The scene's items are uploaded first, without showing progress.
        if (!showsProgress || DIYSceneCoordinator.CurrentDiySceneName != SaveName) return;
        // This scene's response has come, so later ones, for other scenes, no longer concern the
        // tile until its next upload.
        DIYObjectUploader.OnReturnUploadResponseEvent -= DisableUploadButton;
        ShowUploadButton(false);
        // Only an update can leave an older copy of the same gallery scene in the cache. The
        // receipt names that scene, and its cached copy is removed. A response that yields no
        // receipt leaves the cache alone.
        if (currentUploadState != ObjectUploadingState.update) return;
        var receipt = SerDes.DeserializeRawData<SceneReceipt>(response, SerDes.EncodingType.JSON);
        if (receipt is not null) Caching.RemoveSceneFromCache(receipt.scene_id);
    }
}
