namespace Game.Gallery;

/// <summary>What is sent to the gallery for a whole scene.</summary>
public static class GenerateSceneUploadData
{
    public static SceneData? LastuploadedSceneData { get; set; }

    /// <summary>A scene as the gallery takes it.</summary>
    public sealed class SceneData
    {
        public string scene_id { get; set; } = "";
    }

    /// <summary>The gallery's answer.</summary>
    public sealed class ResponseData
    {
        /// <summary>The gallery's id for the scene.</summary>
        public string scene_id { get; set; } = "";
    }
}
