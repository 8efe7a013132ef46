namespace Backend.Records;

/// <summary>Somebody has fetched a scene.</summary>
public class SceneVisit
{
    public string scene_id { get; set; } = "";
}
