/*
 * Shows a scene's heart and its two counts, combining what the gallery sent with what
 * UploadedObjectLibrary knows. Draw comes first, because it stores the scene and the likes of
 * others that SetLikeStatus and a press on the button read. SetLikeStatus also runs whenever
 * SceneLikes raises its event.
 */
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.Gallery.Requests;

namespace Game.Gallery;

/// <summary>How many liked a shared scene, and how many fetched it. Who has played there can give it a heart.</summary>
public sealed class SceneHeart : Component
{
    [Setup] private APIData apiData = null!;
    [Setup] private Button likeToggle = null!;
    [Setup] private Image heartBgImage = null!;
    [Setup] private Picture likeUnlockTextBg = null!;
    [Setup] private Picture lockedTextBg = null!;
    [Setup] private Label likeCountText = null!;
    [Setup] private Label downloadCountText = null!;

    private GalleryItem scene = null!;
    private long othersLikes;

    public string Likes => likeCountText.Text;

    public string Downloads => downloadCountText.Text;

    /// <summary>It can get a heart, and has none yet.</summary>
    public bool WaitsForHeart => likeToggle.Interactable && !IsLiked;

    private bool IsLiked => UploadedObjectLibrary.IsSceneLiked(scene.Id) >= 0;

    protected override void OnCreated()
    {
        likeToggle.OnClick += OnLikePressed;
        SceneLikes.OnChanged += SetLikeStatus;
    }

    protected override void OnDestroyed()
    {
        likeToggle.OnClick -= OnLikePressed;
        // The event is static, so without this it would go on calling a destroyed heart.
        SceneLikes.OnChanged -= SetLikeStatus;
    }

    internal void Draw(GalleryItem scene)
    {
        this.scene = scene;
        // In a liked scene the library's number includes the player's own like: 5 gives 4 here,
        // and the label adds 1 again. Max keeps a stored 0 from becoming -1.
        othersLikes = Math.Max(0, IsLiked ? UploadedObjectLibrary.IsSceneLiked(scene.Id) - 1 : scene.Likes);
        SetLikeStatus();
    }

    public void SetLikeStatus()
    {
        likeToggle.Interactable = UploadedObjectLibrary.IsPlayedOnce(scene.Id) || Get<ObjectGalleryButton>() is { IsUploadedByUser: true };
        heartBgImage.Picture = IsLiked ? likeUnlockTextBg : lockedTextBg;
        likeCountText.Text = NumberShortner.GetShortendNumber(othersLikes + (IsLiked ? 1 : 0));
        // The larger count wins: 3 from the gallery and 4 in the library show 4.
        downloadCountText.Text = NumberShortner.GetShortendNumber(Math.Max(scene.Downloads, UploadedObjectLibrary.GetDownloadCount(scene.Id)));
    }

    private void OnLikePressed() => SceneLikes.Toggle(apiData, scene.Id, othersLikes + 1);
}
