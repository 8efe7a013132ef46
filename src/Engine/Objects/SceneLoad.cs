namespace Engine.Objects;

/// <summary>A scene on its way in. It takes its place at the end of a frame, once it is ready and allowed to.</summary>
public sealed class SceneLoad : Load
{
    private readonly Load<SceneObject>? content;

    internal SceneLoad(string name, bool isAdded, Load<SceneObject>? content) => (Name, IsAdded, this.content) = (name, isAdded, content);

    public string Name { get; }

    /// <summary>Comes beside the present scene instead of replacing it.</summary>
    public bool IsAdded { get; }

    /// <summary>Set to false to hold the change back, for example behind a curtain that is still closing.</summary>
    public bool MayActivate { get; set; } = true;

    public override float Progress => IsDone ? 1 : 0.9f * (content?.Progress ?? 0);

    internal Load<SceneObject>? Content => content;

    internal void End(Exception? failure) => Finish(failure);
}
