namespace Backend.Records;

/// <summary>A thing with all that it takes to make it again.</summary>
public class DownloadedObject
{
    public string type { get; set; } = "";
    public string display_name { get; set; } = "";
    public string images_data { get; set; } = "";
    public string display_image { get; set; } = "";
    public string diy_object_id { get; set; } = "";
    public List<DownloadedPicture> image_gallery { get; set; } = [];
}
