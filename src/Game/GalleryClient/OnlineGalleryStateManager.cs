namespace Game.GalleryClient;

/// <summary>Holds whether the game offers a gallery. If it doesn't, all buttons that lead there are hidden.</summary>
public static class OnlineGalleryStateManager
{
    public static bool IsOnlineGalleryActive { get; private set; } = true;

    public static void SetOnlineGalleryStatus(bool isActive) => IsOnlineGalleryActive = isActive;
}
