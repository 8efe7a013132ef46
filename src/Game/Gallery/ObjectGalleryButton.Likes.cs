using Engine.Animation;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.GalleryClient;

namespace Game.Gallery;

// Shows how many players like a scene and have downloaded it. Players can like the scenes in which they have played.
public sealed partial class ObjectGalleryButton
{
    private const string LIKE = "Like";
    private const string DISLIKE = "Dislike";

    [Setup] private APIData? apiData;
    [Setup] private Button? likeToggle;
    [Setup] private Animator? likeToggleAnimator;
    [Setup] private SceneObject? heartBgImage; // shows that the heart can be pressed
    [Setup] private Image? likesCountBgImage;
    [Setup] private Picture? likeUnlockTextBg;
    [Setup] private Picture? lockedTextBg;
    [Setup] private Label? likeCountText;
    [Setup] private Label? downloadCountText;

    private long othersLikes;
    private bool isLiked;

    /// <summary>Whether the player can like the scene, and hasn't done so yet.</summary>
    public bool CanBeLiked => likeToggle is { Interactable: true } && !isLiked;

    private long realLikesCount => othersLikes + (isLiked ? 1 : 0);

    private long realDownloadsCount => Math.Max(Item.Downloads, UploadedObjectLibrary.GetDownloadCount(DIYObjectID));

    /// <summary>The heart, for hints that point at it.</summary>
    public SceneObject? GetLikeBGUIRect() => likeToggle?.Object;

    /// <summary>Updates the heart and the numbers.</summary>
    public void SetLikeStatus()
    {
        if (likeToggle is null) return;
        var wasLiked = isLiked;
        isLiked = UploadedObjectLibrary.IsSceneLiked(DIYObjectID) >= 0;
        likeToggle.Interactable = UploadedObjectLibrary.IsPlayedOnce(DIYObjectID) || IsUploadedByUser;
        heartBgImage?.Active = likeToggle.Interactable;
        likesCountBgImage?.Picture = isLiked ? likeUnlockTextBg : lockedTextBg;
        likeCountText?.Text = NumberShortner.GetShortendNumber(realLikesCount);
        downloadCountText?.Text = NumberShortner.GetShortendNumber(realDownloadsCount);
        if (isLiked != wasLiked) PlayLikeAnimation();
    }

    /// <summary>Lets the heart beat if the player likes the scene, and shrink if not.</summary>
    public void PlayLikeAnimation()
    {
        if (likeToggleAnimator is not { IsActiveAndEnabled: true } heart) return;
        heart.ResetTrigger(isLiked ? DISLIKE : LIKE);
        heart.SetTrigger(isLiked ? LIKE : DISLIKE);
    }

    private void DrawCounts()
    {
        var liked = UploadedObjectLibrary.IsSceneLiked(DIYObjectID);
        isLiked = liked >= 0;
        othersLikes = Math.Max(0, isLiked ? liked - 1 : Item.Likes);
    }

    private void OnLikePressedStandalone() => OnLikePressed(!isLiked);

    /// <summary>Shows the change at once, and sends it to the gallery in the background.</summary>
    private void OnLikePressed(bool value)
    {
        if (value) Like();
        else DisLike();
        SetLikeStatus();
        SceneLikes.SendLike(apiData!, DIYObjectID, othersLikes + 1, wasLiked: !value);
    }

    private void Like() => UploadedObjectLibrary.AddLikedScene(DIYObjectID, othersLikes + 1);

    private void DisLike() => UploadedObjectLibrary.RemoveLikedScene(DIYObjectID);
}
