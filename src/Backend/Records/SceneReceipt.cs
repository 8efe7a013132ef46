namespace Backend.Records;

/// <summary>The answer to a scene that was sent.</summary>
public class SceneReceipt
{
    public string status { get; set; } = "";

    /// <summary>The gallery's id for it.</summary>
    public string scene_id { get; set; } = "";

    public string flag { get; set; } = "";
}
