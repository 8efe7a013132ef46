using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.Post;
using Game.UserScenes;

namespace Game.Gallery;

/// <summary>A card of the gallery: something that somebody made.</summary>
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
    [Setup] private SceneObject? displayDownloadButton; // not here yet
    [Setup] private SceneObject? alreadyDownloadedIndicator;
    [Setup] private Button? uploadedByUserStarButton; // the player has made it
    [Setup] private Button? deleteButton; // scenes that others made can be thrown away, and fetched again

    private bool isScene;
    private bool isVisible;
    private bool isFirst; // among the scenes, because it is here
    private OnlineGalleryGenerator galleryGeneratorRef = null!;

    /// <summary>The player throws away a scene that was fetched: its name.</summary>
    public static event Action<string>? OnSceneGalleryButtonDeletedEvent;

    internal GalleryItem Item { get; private set; } = null!;

    public string DIYObjectID => Item.Id;

    public string ShownName => Item.Name;

    public string SubType => Item.SubType;

    /// <summary>What it is called here, if it is here.</summary>
    public string? NameHere => UploadedObjectLibrary.GetInGameID(Item.Id, isScene);

    /// <summary>What a scene is called among those here: a second "Castle" is "Castle 2".</summary>
    public string SceneName => NameHere is { } here ? DIYSceneCoordinator.SceneNameOf(here) : ShownName;

    /// <summary>Under this name a scene is saved.</summary>
    public string EditedSceneName => DIYSceneCoordinator.SaveNameOf(SceneName);

    /// <summary>The player gave this scene to the gallery.</summary>
    public bool IsUploadedByUser => isScene && NameHere is { } name && UploadedObjectLibrary.IsActuallyUploaded(name);

    public bool IsDownloded(bool isScene) => UploadedObjectLibrary.IsDownloaded(DIYObjectID, isScene);

    protected override void OnCreated()
    {
        downloadButton.OnClick += Choose;
        uploadedByUserStarButton?.OnClick += ExplainStar;
        deleteButton?.OnClick += DeleteScene;
        likeToggle?.OnClick += OnLikePressedStandalone;
        if (likeToggle is not null) SceneLikes.OnChanged += SetLikeStatus;
    }

    protected override void OnDestroyed()
    {
        downloadButton.OnClick -= Choose;
        uploadedByUserStarButton?.OnClick -= ExplainStar;
        deleteButton?.OnClick -= DeleteScene;
        likeToggle?.OnClick -= OnLikePressedStandalone;
        SceneLikes.OnChanged -= SetLikeStatus;
        LeaveDialog();
        ForgetPicture();
    }

    internal void Draw(GalleryItem item, bool isScene, OnlineGalleryGenerator gallery)
    {
        (this.isScene, galleryGeneratorRef) = (isScene, gallery);
        var before = Item;
        Item = item.Address != "" && item.Address == before?.Address ? item with { Picture = before.Picture } : item; // what was fetched stays
        displayName.Text = item.Name;
        DrawCounts();
        SetDownloadStatus();
        if (before is not null && !Item.LooksLike(before)) ForgetOldLooks();
    }

    /// <summary>Shows whether it is here, and whose it is.</summary>
    public void SetDownloadStatus()
    {
        var (isHere, isOwn) = (IsDownloded(isScene), IsUploadedByUser);
        displayDownloadButton?.Active = !isHere;
        alreadyDownloadedIndicator?.Active = isHere;
        uploadedByUserStarButton?.Object.Active = isOwn;
        deleteButton?.Object.Active = isScene && isHere && !isOwn;
        buttonBackgroundImage?.Picture = isHere ? sceneDownloadedSprite : sceneNotDownloadSprite;
        if (!isScene) return;
        SetLikeStatus();
        if (isOwn) galleryGeneratorRef.AddUploadGalleryButton(this);
        else if (isHere && !isFirst) BubbleUp();
        isFirst = isHere;
    }

    public bool isNull() => IsGone;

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
        ForgetPicture();
    }

    /// <summary>One looks first for what one has fetched; only what one has made oneself stands before it.</summary>
    private void BubbleUp()
    {
        galleryGeneratorRef.IncrementDownloadedScenesCount(DIYObjectID);
        Object.SiblingIndex = 0;
        galleryGeneratorRef.BubbleUpUploadedScenes();
    }
}
