namespace Backend.Records;

/// <summary>What the gallery answers when a game fetches a single thing.</summary>
public static class Download
{
    public sealed class DownloadData : Answer<ActualDownloadData>;

    /// <summary>A thing with all that it takes to make it again.</summary>
    public sealed class ActualDownloadData
    {
        public string type { get; set; } = "";
        public string display_name { get; set; } = "";
        public string images_data { get; set; } = "";
        public string display_image { get; set; } = "";
        public string diy_object_id { get; set; } = "";
        public List<ImageData> image_gallery { get; set; } = [];
    }

    /// <summary>One of the pictures that it is made of, or the address where that lies.</summary>
    public sealed class ImageData
    {
        public string name { get; set; } = "";
        public string image { get; set; } = "";
        public int image_status { get; set; }
    }
}
