namespace Backend.Records;

/// <summary>An object as the game uploads it.</summary>
public class ObjectUpload
{
    public int user_id { get; set; }

    /// <summary>The section of the gallery in which the object is listed.</summary>
    public string type { get; set; } = "";

    public string sub_type { get; set; } = "";

    /// <summary>The picture for gallery pages, as base64.</summary>
    public string display_image { get; set; } = "";

    /// <summary>The object's full name in the game that sends it.</summary>
    public string diy_object_id { get; set; } = "";

    public string display_name { get; set; } = "";
    public List<UploadedPicture> images { get; set; } = [];

    /// <summary>Further data that is needed to build the object again, as the game wrote it.</summary>
    public string images_data { get; set; } = "";

    /// <summary>"update" if the object was uploaded before.</summary>
    public string operation_type { get; set; } = "";

    /// <summary>The gallery's id of the object to update.</summary>
    public string user_image_id { get; set; } = "";
}
