using Backend.Records;

namespace Game.Gallery;

/// <summary>What the gallery says of a single thing.</summary>
public static class Download
{
    public sealed class DownloadData : Answer<DownloadedObject>;
}
