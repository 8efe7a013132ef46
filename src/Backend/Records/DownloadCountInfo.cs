namespace Backend.Records;

/// <summary>Reports that a player has downloaded a scene.</summary>
public class DownloadCountInfo
{
    public string scene_id { get; set; } = "";
}
