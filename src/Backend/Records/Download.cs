namespace Backend.Records;

/// <summary>The records of a downloaded object.</summary>
public static class Download
{
    public sealed class DownloadData : Response<ActualDownloadData>;

    /// <summary>An object with everything that is needed to build it again.</summary>
    public sealed class ActualDownloadData
    {
        public string type { get; set; } = "";
        public string display_name { get; set; } = "";
        public string images_data { get; set; } = "";
        public string display_image { get; set; } = "";
        public string diy_object_id { get; set; } = "";
        public List<ImageData> image_gallery { get; set; } = [];
    }

    /// <summary>One of the object's pictures as base64, or its address.</summary>
    public sealed class ImageData
    {
        public string name { get; set; } = "";
        public string image { get; set; } = "";
        public int image_status { get; set; }
    }
}
