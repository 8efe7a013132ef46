namespace Backend.Records;

/// <summary>An object on a page of the gallery.</summary>
public class Gallery
{
    public string diy_object_id { get; set; } = "";
    public string display_name { get; set; } = "";

    /// <summary>A small PNG as base64, or its address.</summary>
    public string display_image { get; set; } = "";

    public string sub_type { get; set; } = "";
}
