namespace Game.UserScenes;

/// <summary>A place that was recently added or changed.</summary>
public sealed class NewScenesData
{
    /// <summary>The key of its <see cref="RemoteSceneData"/>.</summary>
    public string sceneAddress { get; set; } = "";

    public RemoteScenesList.NewSceneStates state { get; set; }
}
