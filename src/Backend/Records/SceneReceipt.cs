namespace Backend.Records;

/// <summary>The response to an uploaded scene.</summary>
public class SceneReceipt
{
    public string status { get; set; } = "";

    /// <summary>The scene's id in the gallery.</summary>
    public string scene_id { get; set; } = "";

    public string flag { get; set; } = "";
}
