using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;

namespace Game.Gallery;

/// <summary>A card of the gallery: something that somebody made. Its picture is there only while it is in sight.</summary>
public sealed class ObjectGalleryButton : Component, IScrollViewCulled
{
    [Setup] private SceneObject child = null!;
    [Setup] private Image displayImage = null!;
    [Setup] private Label displayName = null!;
    [Setup] private Button downloadButton = null!;
    [Setup] private Image? buttonBackgroundImage;
    [Setup] private Picture? sceneNotDownloadSprite;
    [Setup] private Picture? sceneDownloadedSprite;
    [Setup] private SceneObject? displayDownloadButton; // not here yet
    [Setup] private SceneObject? alreadyDownloadedIndicator;
    [Setup] private Button? uploadedByUserStarButton; // the player has made it
    [Setup] private Button? deleteButton; // scenes that others made can be thrown away, and fetched again

    private Picture? picture;
    private bool isScene;
    private OnlineGalleryGenerator galleryGeneratorRef = null!;

    internal GalleryItem Item { get; private set; } = null!;

    public string DIYObjectID => Item.Id;

    public string ShownName => Item.Name;

    public string SubType => Item.SubType;

    /// <summary>What it is called here, if it is here.</summary>
    public string? NameHere => UploadedObjectLibrary.GetInGameID(Item.Id, isScene);

    /// <summary>The player gave this scene to the gallery.</summary>
    public bool IsUploadedByUser => isScene && NameHere is { } name && UploadedObjectLibrary.IsActuallyUploaded(name);

    /// <summary>The small picture, as long as the card is in sight.</summary>
    public Picture? Picture => picture;

    internal void Draw(GalleryItem item, bool isScene, OnlineGalleryGenerator gallery)
    {
        (Item, this.isScene, galleryGeneratorRef) = (item, isScene, gallery);
        displayName.Text = item.Name;
        Get<SceneHeart>()?.Draw(item);
        SetDownloadStatus();
    }

    /// <summary>Shows whether it is here.</summary>
    public void SetDownloadStatus()
    {
        var isHere = NameHere is not null;
        if (isScene) Get<SceneHeart>()?.SetLikeStatus();
        if (displayDownloadButton is not null) displayDownloadButton.Active = !isHere;
        if (alreadyDownloadedIndicator is not null) alreadyDownloadedIndicator.Active = isHere;
        uploadedByUserStarButton?.Object.Active = IsUploadedByUser;
        deleteButton?.Object.Active = isScene && isHere && !IsUploadedByUser;
        if (buttonBackgroundImage is not null) buttonBackgroundImage.Picture = isHere ? sceneDownloadedSprite : sceneNotDownloadSprite;
    }

    public bool isNull() => IsGone;

    public Vector2 GetPosition() => Object.Position.Flat();

    public void Show(ScrollViewCuller culler)
    {
        child.Active = true;
        if (picture is null && Item.Picture.Length > 0) displayImage.Picture = picture = Picture.FromFile(Item.Picture);
    }

    public void Hide()
    {
        child.Active = false;
        ForgetPicture();
    }

    protected override void OnCreated()
    {
        downloadButton.OnClick += Choose;
        uploadedByUserStarButton?.OnClick += ExplainStar;
        deleteButton?.OnClick += DeleteScene;
    }

    protected override void OnDestroyed()
    {
        downloadButton.OnClick -= Choose;
        uploadedByUserStarButton?.OnClick -= ExplainStar;
        deleteButton?.OnClick -= DeleteScene;
        ForgetPicture();
    }

    private void Choose() => galleryGeneratorRef.Offer(this);

    private void ExplainStar() => galleryGeneratorRef.ExplainStar();

    private void DeleteScene() => galleryGeneratorRef.DeleteScene(this);

    private void ForgetPicture()
    {
        if (picture is null) return;
        displayImage.Picture = null;
        picture.Destroy();
        picture = null;
    }
}
