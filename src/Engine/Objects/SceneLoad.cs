namespace Engine.Objects;

/// <summary>The load of a scene. The scene is activated at the end of a frame, as soon as it is ready and allowed to.</summary>
public sealed class SceneLoad : Load
{
    private readonly Load<SceneObject>? content;

    internal SceneLoad(string name, bool isAdded, Load<SceneObject>? content) => (Name, IsAdded, this.content) = (name, isAdded, content);

    public string Name { get; }

    /// <summary>Whether the scene is added to the present one instead of replacing it.</summary>
    public bool IsAdded { get; }

    /// <summary>Whether the scene may be activated. Set it to false to wait, for example for a curtain that is still closing.</summary>
    public bool CanActivate { get; set; } = true;

    public override float Progress => IsDone ? 1 : 0.9f * (content?.Progress ?? 0);

    internal Load<SceneObject>? Content => content;

    internal void End(Exception? failure) => Finish(failure);
}
