/*
 * Checks the way from the start screen to the next scene, and the dots shown while loading, in a
 * small stage written as JSON. Start fills in whether the loading screen skips its animation and
 * adds two empty scenes as destinations. The tests then let time pass in small steps and compare
 * the active scene or the label's text after each.
 */
using Engine.Interface;
using Engine.Objects;
using Engine.Storage;
using Game.App.Navigation;
using Game.App.Storing;
using Game.Map.Starting;
using Game.Tests.App;

namespace Game.Tests.Map;

public sealed class SplashTests
{
    /// <summary>
    /// SKIP is not valid JSON. Start replaces it with true or false, so the text can't be used
    /// without that.
    /// </summary>
    private const string Scene = """
        {
          "extends": "stage",
          "#Screen": {
            "#Splash": {
              "SceneNavigator": { "nextScene": "Menu", "shouldAutoActivate": false },
              "Splash": { "sceneNavigator": "#", "loadingScreen": "#Curtain" }
            },
            "#Curtain": {
              "active": false, "anchor": "fill", "Image": {}, "Animator": { "controllers": ["Curtain"] },
              "LoadingScreen": { "skipStartAnimation": SKIP }
            },
            "#Dots": { "Label": { "text": "Hello", "size": 20 }, "LoadingText": { "loadingSize": 2, "dottedAnimationWaitTime": 0.5 } }
          }
        }
        """;

    /// <summary>
    /// Only a player who has pressed play before goes on to the navigator's own nextScene, Menu.
    /// Skipping the animation changes the time, not the destination.
    /// </summary>
    [Theory]
    [InlineData(false, false, "Main_Lite")]
    [InlineData(true, false, "Menu")]
    [InlineData(false, true, "Main_Lite")]
    public void The_next_scene_opens_once_the_loading_screen_covers_the_view(bool hasPlayed, bool skipsAnimation, string next)
    {
        using var game = Start(skipsAnimation);
        if (hasPlayed)
        {
            Settings.SetFlag(StorageKeys.HAS_PRESSED_PLAY_BEFORE_STORAGE_KEY, true);
            // The flag is stored first, so the splash created by the restart finds it from its
            // beginning.
            game.Restart();
        }
        // Nothing may happen by itself in these two seconds. The change begins with
        // OnSplashHidden.
        game.Run(2);
        Assert.Equal("Here", Scenes.Active.Name);
        game.Get<Splash>().OnSplashHidden();
        // A skipped animation must lead to the next scene within 0.1 seconds. Otherwise the old
        // scene is still open after 0.5 seconds and the next one after 1.
        game.Run(skipsAnimation ? 0.1 : 0.5);
        Assert.Equal(skipsAnimation ? next : "Here", Scenes.Active.Name);
        game.Run(0.5);
        Assert.Equal(next, Scenes.Active.Name);
    }

    [Fact]
    public void Loading_dots_are_animated_and_then_replaced_by_the_original_text()
    {
        using var game = Start(skipsAnimation: false);
        var loadingText = game.Get<LoadingText>();
        var label = game.Get<Label>("Dots");
        loadingText.StartLoading();
        var shownTexts = new List<string>();
        // Each round lasts as long as dottedAnimationWaitTime, so it sees one new text. After two
        // dots the animation starts again with one.
        for (var step = 0; step < 3; step++)
        {
            game.Run(0.5);
            shownTexts.Add(label.Text);
        }
        Assert.Equal([".", "..", "."], shownTexts);
        // Switching the object off ends the animation and must bring back the size as well as the
        // text.
        loadingText.Object.Active = false;
        Assert.Equal(("Hello", 20f), (label.Text, label.Size));
    }

    private static SmallGame Start(bool skipsAnimation) =>
        new(Scene.Replace("SKIP", skipsAnimation ? "true" : "false"),
            otherScenes: [("Menu", "{ \"extends\": \"stage\" }"), ("Main_Lite", "{ \"extends\": \"stage\" }")]);
}
