namespace Backend.Records;

/// <summary>A heart that a player gives to a scene, or takes back.</summary>
public class LikeData
{
    public string scene_id { get; set; } = "";

    /// <summary>"add" or "remove".</summary>
    public string operation_type { get; set; } = "";
}
