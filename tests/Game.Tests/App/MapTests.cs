/*
 * Plays the map from the outside, mostly by scripts that tap places and wait for sheets or scenes.
 * The constructor writes the test's own content to a temporary folder, starts the game in the main
 * menu and then swaps in a FlakyNetwork, which tests switch off and on through IsDown. Scene Main
 * has to be opened after that swap, so each test begins there or in another scene by itself.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Game.App;
using Game.UserScenes;

namespace Game.Tests.App;

/// <summary>The real map, with two places of its own: a barn that has to be fetched, and a garden that leads straight home.</summary>
public sealed class MapTests : IDisposable
{
    /// <summary>
    /// Maps a path within the content folder to the text of the file. The barn's remoteKey makes
    /// the Shop a place that needs the network, while the garden has a Home button that leads to
    /// Main.
    /// </summary>
    private static readonly Dictionary<string, string> Files = new()
    {
        ["assets/barn.json"] = """{ "RemoteSceneData": { "Shop": { "sceneName": "Serialized_Home", "remoteKey": "barn", "label": "Barn" } } }""",
        ["scenes/Serialized_Theme_Garden.json"] = """
            { "#Camera": { "Camera": {} }, "#Interface": { "Canvas": {}, "#Home": { "extends": "home-button", "SceneNavigator": { "nextScene": "Main" } } } }
            """,
    };

    private readonly string ownContent = Directory.CreateTempSubdirectory("map_").FullName;
    private readonly FlakyNetwork network = new();
    private readonly HeadlessGame game;

    public MapTests()
    {
        foreach (var (path, text) in Files)
        {
            // File.WriteAllText doesn't create missing folders, so "assets" and "scenes" have to
            // exist first.
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(ownContent, path))!);
            File.WriteAllText(Path.Combine(ownContent, path), text);
        }
        // The main menu asks nobody for places: there is time to put another network in place.
        game = new HeadlessGame(new DollsHouse(), new GameOptions { Scene = "MainMenu", ContentFolders = [ownContent, BuiltInContent.Folder ?? Path.Combine(Root(), "content")] });
        AddressableDownloader.Network = network;
    }

    public void Dispose()
    {
        // The game ends before its content folder is deleted, so that it can't need a file that is
        // already gone.
        game.Dispose();
        Directory.Delete(ownContent, true);
    }

    [Fact]
    public void What_came_with_the_game_opens_without_any_network()
    {
        network.IsDown = true;
        game.Play("scene Main, tap House, wait 0.7, tap Offer/Sheet/Panel/Yes, expect scene Serialized_Home");
    }

    [Fact]
    public void Places_come_to_life_when_the_network_is_back()
    {
        network.IsDown = true;
        game.Play("scene Main, tap ToRight, wait 0.3");
        // The Party button stays dead because the map was opened while the network was down.
        // Download is then called by hand to ask again without reopening the map.
        Assert.False(Find<Button>("Party").Interactable);
        network.IsDown = false;
        RemoteScenesInitializer.Instance!.Download();
        game.Play("wait 0.3, tap Party, wait 0.7, expect visible Announcement/Sheet/Panel");
    }

    [Fact]
    public void A_place_that_cant_be_fetched_can_be_tried_again()
    {
        game.Play("scene Main, tap Shop, wait 0.7");
        // The network fails only after the offer is open, so it is the fetching that goes wrong
        // and not the opening of the map. The second attempt goes through the same offer and has
        // to reach the scene.
        network.IsDown = true;
        game.Play("tap Offer/Sheet/Panel/Yes, wait 0.7, expect visible Failure/Sheet/Panel, tap Failure/Sheet/Panel/Close");
        network.IsDown = false;
        game.Play("wait 0.3, tap Shop, wait 0.7, tap Offer/Sheet/Panel/Yes, expect scene Serialized_Home");
    }

    [Fact]
    public void A_place_that_is_coming_can_be_looked_at_again_and_again() =>
        game.Play("scene Main, tap ToRight, wait 0.3, tap Party, wait 0.7, key Escape, wait 0.3, tap Party, wait 0.7, expect visible Announcement/Sheet/Panel");

    [Fact]
    public void A_finger_may_rest_on_a_place_before_it_opens()
    {
        game.Play("scene Main, press House, wait 1, release, wait 0.7, expect visible Offer/Sheet/Panel");
    }

    [Fact]
    public void Whoever_comes_home_can_go_on_from_the_same_page()
    {
        game.Play("scene Main, tap ToRight, wait 0.3, tap ToRight, wait 0.3, tap Garden, wait 0.7, tap Offer/Sheet/Panel/Yes, expect scene Serialized_Theme_Garden");
        // Pages are 17.8 units apart, so two taps on ToRight put the camera at 35.6. Coming home
        // has to restore that position, or the Garden button would not be in front for the next
        // tap.
        game.Play("wait 0.1, tap Home, expect scene Main, expect Camera at 35.6 0, tap Garden, expect scene Serialized_Theme_Garden");
    }

    [Theory]
    [InlineData(-120, 1)] // a flick turns the page however short it is
    [InlineData(120, -1)]
    public void A_flick_turns_the_page(float way, int pages)
    {
        game.Play("scene Main, tap ToRight, wait 0.3");
        game.Press(new Vector2(640, 500));
        // Three moves in successive frames make it a quick drag: for -120 the finger goes from 640
        // to 600, 560 and 520.
        for (var step = 1; step <= 3; step++)
        {
            game.RunFrame();
            game.MoveTo(new Vector2(640 + way * step / 3, 500));
        }
        game.RunFrame();
        game.Release();
        game.Run(0.2);
        // The test starts on the second page, at 17.8. A flick to the left ends at 17.8 * 2 =
        // 35.6, one to the right at 17.8 * 0 = 0.
        Assert.Equal(17.8f * (1 + pages), Camera.Main!.Object.Position.X, 0.001);
    }

    [Fact]
    public void Both_arrows_at_once_leave_the_map_alive()
    {
        game.Play("scene Main, tap ToRight, wait 0.3");
        var map = Find<HandleScrollableMap>();
        // Both calls come within one frame, before either movement can finish. The map has to end
        // on the page where it was, with input enabled again.
        map.GoLeft();
        map.GoRight();
        game.Run(0.3);
        Assert.Equal((17.8f, true), (Camera.Main!.Object.Position.X, InputHandler.Instance!.EnableInputs));
    }

    [Fact]
    public void Only_the_places_of_the_page_in_front_can_be_pressed()
    {
        game.Play("scene Main");
        // House is on the first page and Grandma on the second, so turning the page swaps which of
        // them is enabled.
        Assert.Equal((true, false), (Find<Button>("House").Enabled, Find<Button>("Grandma").Enabled));
        game.Play("tap ToRight, wait 0.3");
        Assert.Equal((false, true), (Find<Button>("House").Enabled, Find<Button>("Grandma").Enabled));
    }

    [Fact]
    public void The_first_map_prepares_places_like_the_menu_does()
    {
        game.Play("scene Main_Lite");
        Assert.True(RemoteScenesInitializer.IsReadyToInitialize);
    }

    [Fact]
    public void A_link_waits_until_it_is_known_which_places_there_are()
    {
        game.Play("scene Start, wait 0.1");
        // The link arrives in the Start scene and is kept there. Opening MainMenu is enough to
        // follow it, without a tap.
        ProcessDeepLinkManager.Instance!.OpenDeepLink("brisklet://vessasworld?Serialized_Home/");
        game.Play("scene MainMenu, expect scene Serialized_Home");
    }

    /// <summary>
    /// Without a name, the first component of the type is taken. A missing one throws here instead
    /// of returning null.
    /// </summary>
    private static T Find<T>(string? name = null) where T : Component => Scenes.All<T>().First(component => name is null || component.Name == name);

    /// <summary>
    /// The compiler fills in the path of this source file. Its folder is tests/Game.Tests/App, so
    /// three steps up lead to the folder that contains "content".
    /// </summary>
    private static string Root([CallerFilePath] string file = "") => Path.GetFullPath(Path.Combine(Path.GetDirectoryName(file)!, "../../.."));
}
