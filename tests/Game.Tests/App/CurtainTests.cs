/*
 * Tests how a change of scene waits for the animated loading screen. Both scenes extend the same
 * theatre, so the loading screen also exists after the change. The constructor first opens the
 * curtain, then each test starts a navigation and runs the game for a set time to see which scene
 * is active.
 */
using Engine.Objects;
using Game.App.Navigation;

namespace Game.Tests.App;

public sealed class CurtainTests : IDisposable
{
    private const string Stage = """
        "theatre": {
          "extends": "stage", "#Input": { "InputHandler": { "enableInputs": true } },
          "#Screen": {
            "#Play": { "extends": "button", "SceneNavigator": { "nextScene": "There" } },
            "#Lost": { "extends": "button", "at": [200, 0], "SceneNavigator": { "nextScene": "Nowhere" } },
            "#Curtain": {
              "anchor": "fill", "Image": {}, "Animator": { "controllers": ["Curtain"] }, "LoadingScreen": {}, "DepartureLoadingScreen": {}
            }
          }
        }
        """;

    /// <summary>
    /// "Here" is the scene the game starts in and "There" the only other one, so "Nowhere" leads to
    /// a scene that does not exist.
    /// </summary>
    private readonly SmallGame game = new("""{ "extends": "theatre" }""", Stage, otherScenes: ("There", """{ "extends": "theatre" }"""));

    public CurtainTests()
    {
        game.Get<LoadingScreen>().AnimateHide();
        // Gives the hiding animation time to end, so that tests start with an open curtain.
        game.Run(1.2);
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_next_scene_activates_once_the_loading_screen_covers_everything()
    {
        game.Play("tap Play");
        game.Run(0.7);
        // The curtain is still closing after 0.7 seconds; the scene may change only when it covers
        // everything, here within 1 second.
        Assert.Equal("Here", Scenes.Active.Name);
        game.Run(0.3);
        Assert.Equal(("There", true), (Scenes.Active.Name, game.Get<LoadingScreen>().IsCoveringScreen));
    }

    [Fact]
    public void The_loading_screen_stays_hidden_if_the_next_scene_does_not_exist()
    {
        game.Play("tap Lost");
        game.Run(0.2);
        Assert.False(LoadingScreen.IsAnyShown);
        // A failed navigation must not block the next one.
        game.Play("tap Play");
        game.Run(1);
        Assert.Equal("There", Scenes.Active.Name);
    }

    [Fact]
    public void The_scene_changes_at_once_if_the_loading_screen_already_covers_everything()
    {
        var curtain = game.Get<LoadingScreen>();
        curtain.StartAnimation();
        game.Run(1);
        game.Get<SceneNavigator>("Play").LoadNextScene();
        // Far less than the animation takes, so this passes only if the navigator doesn't play it
        // again.
        game.Run(0.1);
        Assert.Equal("There", Scenes.Active.Name);
    }

    [Fact]
    public void The_scene_changes_at_once_if_the_loading_screen_has_no_animator()
    {
        using var gameWithoutAnimator = new SmallGame(
            """{ "extends": "theatre", "#Screen/Curtain": { "Animator": null } }""", Stage,
            otherScenes: ("There", """{ "extends": "theatre" }"""));
        gameWithoutAnimator.Get<LoadingScreen>().AnimateHide();
        // No frame has run since AnimateHide, so without an animator hiding takes effect at once.
        Assert.False(LoadingScreen.IsAnyShown);
        gameWithoutAnimator.Play("tap Play");
        gameWithoutAnimator.Run(0.2);
        Assert.Equal("There", Scenes.Active.Name);
    }
}
