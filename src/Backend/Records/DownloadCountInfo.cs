namespace Backend.Records;

/// <summary>Somebody has fetched a scene.</summary>
public class DownloadCountInfo
{
    public string scene_id { get; set; } = "";
}
