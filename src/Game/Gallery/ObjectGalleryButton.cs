using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.GalleryClient;
using Game.UserScenes;

namespace Game.Gallery;

/// <summary>A card of the gallery, which shows an uploaded object or scene.</summary>
public sealed partial class ObjectGalleryButton : Component, IScrollViewCulled
{
    public const string ONLINE_GALLERY_OBJECTS_SCENE = "OnlineGalleryObjectsScene";
    public const string ONLINE_GALLERY_CHARACTERS_SCENE = "OnlineGalleryCharactersScene";

    [Setup] private SceneObject child = null!;
    [Setup] private Image displayImage = null!;
    [Setup] private Label displayName = null!;
    [Setup] private Button downloadButton = null!;
    [Setup] private APIUIMessageData? messageData;
    [Setup] private Image? buttonBackgroundImage;
    [Setup] private Picture? sceneNotDownloadSprite;
    [Setup] private Picture? sceneDownloadedSprite;
    [Setup] private SceneObject? displayDownloadButton; // visible if it doesn't exist here yet
    [Setup] private SceneObject? alreadyDownloadedIndicator;
    [Setup] private Button? uploadedByUserStarButton; // visible if the player has uploaded it
    [Setup] private Button? deleteButton; // visible on other players' scenes that exist here

    private bool isScene;
    private bool isVisible;
    private bool isFirst; // whether it was moved to the front because it exists here
    private OnlineGalleryGenerator galleryGeneratorRef = null!;

    /// <summary>Raised when the player deletes a downloaded scene, with its name.</summary>
    public static event Action<string>? OnSceneGalleryButtonDeletedEvent;

    internal GalleryItem Item { get; private set; } = null!;

    public string DIYObjectID => Item.Id;

    public string ShownName => Item.Name;

    public string SubType => Item.SubType;

    /// <summary>The key of the object or scene here; null if it doesn't exist here.</summary>
    public string? LocalKey => UploadedObjectLibrary.GetInGameID(Item.Id, isScene);

    /// <summary>The name of the scene here, where a second "Castle" is called "Castle 2".</summary>
    public string SceneName => LocalKey is { } key ? DIYSceneCoordinator.GetSceneName(key) : ShownName;

    /// <summary>The name under which the scene is saved.</summary>
    public string EditedSceneName => DIYSceneCoordinator.GetSaveName(SceneName);

    /// <summary>Whether the player has uploaded this scene.</summary>
    public bool IsUploadedByUser => isScene && LocalKey is { } name && UploadedObjectLibrary.IsActuallyUploaded(name);

    /// <summary>Whether the object or scene exists here.</summary>
    internal bool IsOnDevice => IsDownloded(isScene);

    public bool IsDownloded(bool isScene) => UploadedObjectLibrary.IsDownloaded(DIYObjectID, isScene);

    protected override void OnCreated()
    {
        downloadButton.OnClick += HandleTap;
        uploadedByUserStarButton?.OnClick += ExplainStar;
        deleteButton?.OnClick += DeleteScene;
        likeToggle?.OnClick += OnLikePressedStandalone;
        if (likeToggle is not null) SceneLikes.OnChanged += SetLikeStatus;
    }

    protected override void OnDestroyed()
    {
        downloadButton.OnClick -= HandleTap;
        uploadedByUserStarButton?.OnClick -= ExplainStar;
        deleteButton?.OnClick -= DeleteScene;
        likeToggle?.OnClick -= OnLikePressedStandalone;
        SceneLikes.OnChanged -= SetLikeStatus;
        DetachFromDialog();
        ReleasePicture();
    }

    internal void Draw(GalleryItem item, bool isScene, OnlineGalleryGenerator gallery)
    {
        this.isScene = isScene;
        galleryGeneratorRef = gallery;
        var previous = Item;
        // Keeps the downloaded picture.
        Item = item.Address != "" && item.Address == previous?.Address ? item with { Picture = previous.Picture } : item;
        displayName.Text = item.Name;
        DrawCounts();
        SetDownloadStatus();
        if (previous is not null && !Item.HasSamePicture(previous)) ReloadPicture();
    }

    /// <summary>Shows whether the object or scene exists here, and whether the player has uploaded it.</summary>
    public void SetDownloadStatus()
    {
        var isOnDevice = IsOnDevice;
        var isOwn = IsUploadedByUser;
        displayDownloadButton?.Active = !isOnDevice;
        alreadyDownloadedIndicator?.Active = isOnDevice;
        uploadedByUserStarButton?.Object.Active = isOwn;
        deleteButton?.Object.Active = isScene && isOnDevice && !isOwn;
        buttonBackgroundImage?.Picture = isOnDevice ? sceneDownloadedSprite : sceneNotDownloadSprite;
        if (!isScene) return;
        SetLikeStatus();
        if (isOwn) galleryGeneratorRef.AddUploadGalleryButton(this);
        else if (isOnDevice && !isFirst) BubbleUp();
        isFirst = isOnDevice;
    }

    public bool isNull() => IsDestroyed;

    public Vector2 GetPosition() => Object.Position.Flat();

    public void Show(ScrollViewCuller culler)
    {
        if (isVisible) return;
        isVisible = child.Active = true;
        ShowPicture();
    }

    public void Hide()
    {
        isVisible = child.Active = false;
        ReleasePicture();
    }

    /// <summary>Moves a downloaded scene to the front, behind those that the player has uploaded.</summary>
    private void BubbleUp()
    {
        galleryGeneratorRef.IncrementDownloadedScenesCount(DIYObjectID);
        Object.SiblingIndex = 0;
        galleryGeneratorRef.BubbleUpUploadedScenes();
    }
}
