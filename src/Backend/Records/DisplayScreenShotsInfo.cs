namespace Backend.Records;

/// <summary>The response with a scene's large pictures.</summary>
public sealed class DisplayScreenShotsInfo : Response<DisplayScreenShotsInfo.imagesInfo>
{
    public sealed class imagesInfo
    {
        /// <summary>Pictures as base64, or their addresses.</summary>
        public List<string> display_images { get; set; } = [];
    }
}
