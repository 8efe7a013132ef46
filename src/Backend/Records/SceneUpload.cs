namespace Backend.Records;

/// <summary>A scene as it is uploaded and downloaded.</summary>
public class SceneUpload
{
    public string user_id { get; set; } = "";
    public string type { get; set; } = "";

    /// <summary>The gallery's ids of the uploaded objects in this scene.</summary>
    public List<string> diy_object_ids { get; set; } = [];

    /// <summary>The saved room as base64.</summary>
    public string game_data { get; set; } = "";

    /// <summary>Pictures of the scene as base64; the first is shown on gallery pages.</summary>
    public List<string> display_image { get; set; } = [];

    public string display_name { get; set; } = "";
    public string version { get; set; } = "";

    /// <summary>"update" if the scene was uploaded before.</summary>
    public string operation_type { get; set; } = "";

    /// <summary>The gallery's id of the scene to update.</summary>
    public string scene_id { get; set; } = "";

    /// <summary>The content packs that the scene needs.</summary>
    public List<string> dependency_list { get; set; } = [];
}
