using Engine.Objects;
using Engine.Platform;

namespace Engine.Tests.Platform;

/// <summary>A game whose scenes a test builds in code.</summary>
/// <param name="linked">The scene that a link into the game opens.</param>
internal sealed class TestGame(TestScenes scenes, string firstScene = "", string? linked = null) : IGame
{
    public string Title => "Made";

    public string Icon => "";

    public string FirstScene => firstScene;

    public bool IsReadyForInput => !Scenes.IsChanging;

    public SceneObject? HolderOf(SceneObject thing) => thing.Parent;

    public void Start(string? link)
    {
        Scenes.Source = scenes;
        if (linked is not null) Scenes.Load(linked);
    }
}
