using Engine.Objects;

namespace Engine.Platform;

/// <summary>A game without rules, which only runs the content of its scenes.</summary>
public sealed class PlainGame(string firstScene) : IGame
{
    public string Title => "Sample";

    public string Icon => "";

    public string FirstScene => firstScene;

    public bool IsReadyForInput => !Scenes.IsChanging;

    public SceneObject? HolderOf(SceneObject thing) => thing.Parent;

    public void Start(string? link) { }
}
