namespace Backend.Records;

/// <summary>A thing as the game sends it.</summary>
public class ObjectUpload
{
    public int user_id { get; set; }

    /// <summary>Its kind, which is a section of the gallery.</summary>
    public string type { get; set; } = "";

    public string sub_type { get; set; } = "";

    /// <summary>A picture for its card, as base64.</summary>
    public string display_image { get; set; } = "";

    /// <summary>Its full name where it comes from.</summary>
    public string diy_object_id { get; set; } = "";

    public string display_name { get; set; } = "";
    public List<UploadedPicture> images { get; set; } = [];

    /// <summary>What else it takes to make it again, as the game wrote it.</summary>
    public string images_data { get; set; } = "";

    /// <summary>"update" for what was sent before.</summary>
    public string operation_type { get; set; } = "";

    /// <summary>The gallery's id of what is updated.</summary>
    public string user_image_id { get; set; } = "";
}
