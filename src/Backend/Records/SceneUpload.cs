namespace Backend.Records;

/// <summary>A scene as it travels in both directions.</summary>
public class SceneUpload
{
    public string user_id { get; set; } = "";
    public string type { get; set; } = "";

    /// <summary>The gallery's ids of the things that stand in it.</summary>
    public List<string> diy_object_ids { get; set; } = [];

    /// <summary>The saved room as base64.</summary>
    public string game_data { get; set; } = "";

    /// <summary>Pictures of it as base64, the card's first.</summary>
    public List<string> display_image { get; set; } = [];

    public string display_name { get; set; } = "";
    public string version { get; set; } = "";

    /// <summary>"update" for what was sent before.</summary>
    public string operation_type { get; set; } = "";

    /// <summary>The gallery's id of what is updated.</summary>
    public string scene_id { get; set; } = "";

    /// <summary>The packs that it needs.</summary>
    public List<string> dependency_list { get; set; } = [];
}
