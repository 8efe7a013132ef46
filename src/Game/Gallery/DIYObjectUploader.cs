using Engine.Objects;

namespace Game.Gallery;

/// <summary>Announces how uploads end. There is no gallery to upload to yet, so nothing raises it.</summary>
public static class DIYObjectUploader
{
    public static event Action<UploadEnd>? OnUploadEndedEvent;

    public static void Announce(UploadEnd end) => OnUploadEndedEvent.Raise(end);
}
