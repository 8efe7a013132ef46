namespace Game.Post;

/// <summary>Whether there is a gallery to give things to and to fetch from.</summary>
public static class OnlineGalleryStateManager
{
    public static bool IsOnlineGalleryActive { get; private set; } = true;

    public static void SetOnlineGalleryStatus(bool isActive) => IsOnlineGalleryActive = isActive;
}
