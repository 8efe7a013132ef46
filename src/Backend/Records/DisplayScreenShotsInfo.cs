namespace Backend.Records;

/// <summary>The large pictures of a scene.</summary>
public sealed class DisplayScreenShotsInfo : Answer<DisplayScreenShotsInfo.imagesInfo>
{
    public sealed class imagesInfo
    {
        /// <summary>As base64, or the addresses where they lie.</summary>
        public List<string> display_images { get; set; } = [];
    }
}
