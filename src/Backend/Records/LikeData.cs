namespace Backend.Records;

/// <summary>Adds or removes a player's like of a scene.</summary>
public class LikeData
{
    public string scene_id { get; set; } = "";

    /// <summary>"add" or "remove".</summary>
    public string operation_type { get; set; } = "";
}
