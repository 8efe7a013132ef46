using Engine.Objects;

namespace Game.Gallery;

/// <summary>Announces how uploads end. There is no gallery to upload to yet, so nothing raises it.</summary>
public static class DIYObjectUploader
{
    public static event Action<UploadEnd>? OnUploadEndedEvent;

    /// <summary>The gallery has taken something: its reply, and whether the player was shown how it went.</summary>
    public static event Action<string, bool>? OnReturnUploadResponseEvent;

    public static void Announce(UploadEnd end) => OnUploadEndedEvent.Raise(end);

    public static void AnnounceReply(string reply, bool showsProgress) => OnReturnUploadResponseEvent.Raise(reply, showsProgress);
}
