namespace Game.Gallery;

/// <summary>Whether there is a gallery to give things to and to fetch from. There is none yet.</summary>
public static class OnlineGalleryStateManager
{
    public static bool IsOnlineGalleryActive => false;
}
