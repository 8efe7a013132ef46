namespace Backend.Records;

/// <summary>A scene on a page of the gallery. Numbers are sent as text.</summary>
public class GallerySceneData
{
    public string scene_id { get; set; } = "";
    public string display_name { get; set; } = "";
    public string likes { get; set; } = "";

    /// <summary>A small JPEG as base64, or its address.</summary>
    public string display_image { get; set; } = "";

    public string downloads { get; set; } = "";
}
