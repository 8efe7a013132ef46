/*
 * Plays through the map: opening and downloading places, turning pages, building a house, and
 * coming back by button or link. Tests share the set-up of one FullGame field, mostly steer it
 * with text commands, and call game objects directly for what a command can't do, such as two
 * arrows within one frame. The network is switched off and on through town.Network.IsDown. The
 * camera's x tells which page is shown: 0, 17.8 and 35.6 are the first three.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Navigation;
using Game.App.Storing;
using Game.App.Touch;
using Game.Guided;
using Game.Map;
using Game.Tests.App;
using Game.UserScenes;

namespace Game.Tests.Map;

/// <summary>
/// Tests the game's map. The shop on it has to be downloaded, and the garden and the house are empty except for a home button.
/// </summary>
public sealed class MapTests : IDisposable
{
    /// <summary>
    /// The home button leads to Main, which lets a test go into a place and return to the map. The
    /// camera is there because a scene brings its own.
    /// </summary>
    private const string EmptyPlace = """
        {
          "#Camera": { "Camera": {} },
          "#Interface": { "Canvas": {}, "#Home": { "extends": "home-button", "SceneNavigator": { "nextScene": "Main" } } }
        }
        """;

    /// <summary>
    /// The shop has the key barn but the scene name Serialized_Home, so a finished download shows
    /// itself by opening that scene. xUnit creates a new instance of the class for each test, so
    /// each one gets its own game, which Dispose ends.
    /// </summary>
    private readonly FullGame town = new(
        ("assets/barn.json",
            """{ "RemoteSceneData": { "Shop": { "sceneName": "Serialized_Home", "remoteKey": "barn", "label": "Barn" } } }"""),
        ("scenes/Serialized_Theme_Garden.json", EmptyPlace), ("scenes/Serialized_DIY_House_EmptyHouse.json", EmptyPlace));

    public void Dispose() => town.Dispose();

    [Fact]
    public void Built_in_places_open_without_a_network()
    {
        // Set before the map opens, so that the map has no chance to load anything first. The
        // missing download badge shows that the house counts as present.
        town.Network.IsDown = true;
        town.Play("scene Main, expect gone House/Badge/Download, tap House, expect scene Serialized_Home");
    }

    [Fact]
    public void Places_can_be_tapped_once_the_network_is_back()
    {
        town.Network.IsDown = true;
        town.Play("scene Main, wait 0.3");
        Assert.False(FullGame.Get<Button>("School").Interactable);
        town.Network.IsDown = false;
        // The map was opened without a network, so the test asks for the list of places again. It
        // needs the wait that follows before School reacts to a tap.
        RemoteScenesInitializer.Instance!.Download();
        town.Play("wait 1, tap School, wait 0.7, expect visible Announcement/Sheet/Panel");
    }

    [Fact]
    public void A_failed_download_of_a_place_can_be_repeated()
    {
        town.Play("scene Main, tap Shop, wait 0.7");
        // The network fails only after the offer is open, so the failure comes from the download
        // itself. The failure sheet has to be closed before the shop can be tapped a second time.
        town.Network.IsDown = true;
        town.Play("tap Offer/Sheet/Panel/Yes, wait 0.7, expect visible Failure/Sheet/Panel, tap Failure/Sheet/Panel/Close");
        town.Network.IsDown = false;
        town.Play("wait 0.3, tap Shop, wait 0.7, tap Offer/Sheet/Panel/Yes, expect scene Serialized_Home");
    }

    [Fact]
    public void The_announcement_of_a_coming_place_can_be_opened_repeatedly() =>
        town.Play("""
            scene Main, wait 0.3, tap School, wait 0.7, key Escape, wait 0.3
            tap School, wait 0.7, expect visible Announcement/Sheet/Panel
            """);

    [Fact]
    public void A_long_press_on_a_place_opens_the_download_offer() => town.Play("""
        scene Main, press Shop, wait 1, release, wait 0.7
        expect visible Offer/Sheet/Panel
        """);

    [Fact]
    public void The_map_shows_the_same_page_after_returning_from_a_place()
    {
        // Two turns from the first page lead to 2 × 17.8 = 35.6, the position expected after the
        // return without another tap on an arrow.
        town.Play("scene Main, tap ToRight, wait 0.3, tap ToRight, wait 0.3, tap Garden, expect scene Serialized_Theme_Garden");
        town.Play("wait 0.1, tap Home, expect scene Main, expect Camera at 35.6 0, tap Garden, expect scene Serialized_Theme_Garden");
    }

    /// <summary>
    /// A finger that moves left brings the next page, hence the opposite signs. From the second
    /// page, −120 ends at 17.8 × (1 + 1) = 35.6 and 120 at 17.8 × (1 − 1) = 0.
    /// </summary>
    [Theory]
    [InlineData(-120, 1)] // a flick turns the page however short it is
    [InlineData(120, -1)]
    public void A_flick_turns_the_page(float distance, int pages)
    {
        // Starts on the second page, so that there is a page to turn to on either side.
        town.Play("scene Main, tap ToRight, wait 0.3");
        town.Game.Press(new Vector2(640, 500));
        // Moves in three equal steps with a frame before each, as a finger would. For −120 the x
        // goes 640, 600, 560, 520.
        for (var step = 1; step <= 3; step++)
        {
            town.Game.RunFrame();
            town.Game.MoveTo(new Vector2(640 + distance * step / 3, 500));
        }
        // Lets the game see the last position before the finger is lifted.
        town.Game.RunFrame();
        town.Game.Release();
        town.Game.Run(0.2);
        Assert.Equal(17.8f * (1 + pages), Camera.Main!.Object.Position.X, 0.001);
    }

    [Fact]
    public void The_map_still_works_after_both_arrows_are_pressed_at_once()
    {
        town.Play("scene Main, tap ToRight, wait 0.3");
        var map = FullGame.Get<HandleScrollableMap>();
        // Called directly and with no frame in between, so the second turn is asked for before the
        // first could make any progress.
        map.GoLeft();
        map.GoRight();
        town.Game.Run(0.3);
        // The map has to be on the page it started from, and input has to be enabled again; if a
        // turn left it disabled, the player could do nothing more.
        Assert.Equal((17.8f, true), (Camera.Main!.Object.Position.X, InputHandler.Instance!.EnableInputs));
    }

    [Fact]
    public void The_map_still_works_after_an_interrupted_drag()
    {
        town.Play("scene Main, press Home, wait 0.1, move screen 300 300");
        // Input is disabled before the finger is lifted, so the drag ends while the game isn't
        // listening. Afterwards the camera must still be at the first page, and a tap on Home must
        // count as a new tap.
        InputHandler.Instance!.EnableInputs = false;
        town.Game.Release();
        town.Game.Run(0.1);
        InputHandler.Instance.EnableInputs = true;
        town.Play("expect Camera at 0 0, tap Home, expect scene MainMenu");
    }

    [Fact]
    public void Only_the_places_on_the_current_map_page_can_be_pressed()
    {
        town.Play("scene Main");
        // House is on the first page and Grandma on the second, so one turn has to swap the two
        // values.
        Assert.Equal((true, false), (FullGame.Get<Button>("House").Enabled, FullGame.Get<Button>("Grandma").Enabled));
        town.Play("tap ToRight, wait 0.3");
        Assert.Equal((false, true), (FullGame.Get<Button>("House").Enabled, FullGame.Get<Button>("Grandma").Enabled));
    }

    [Fact]
    public void The_first_tap_on_a_plot_builds_a_house_and_later_taps_open_the_house()
    {
        town.Play("""
            scene Main, tap ToRight, wait 0.3, expect visible Plot/Notice, tap Plot
            wait 1, expect visible Plot/House, expect gone Offer/Sheet
            """);
        // The guide says that the player can go in.
        town.Play("wait 1, expect visible Snail, tap Guides/Anywhere, wait 0.5, tap Plot, expect scene Serialized_DIY_House_EmptyHouse");
        // The house outlasts the restart, so now the very first tap on the plot opens it.
        town.Play("restart, scene Main, tap ToRight, wait 0.3, tap Plot, expect scene Serialized_DIY_House_EmptyHouse");
        Assert.Equal("diy_House_House_EmptyHouse", DIYSceneCoordinator.CurrentDiySceneName);
    }

    [Fact]
    public void Tapping_the_house_during_its_tutorial_opens_the_house()
    {
        town.Play("scene Main, tap ToRight, wait 0.3, tap Plot, wait 2, expect visible Snail");
        // Screen positions from the camera and those of the tap command count y from opposite
        // edges, so y is subtracted from the screen's height: with a height of 720, 200 becomes
        // 520. The format 0 rounds to whole pixels, which also keeps a decimal comma out of the
        // command.
        var house = Camera.Main!.WorldToScreen(Scenes.Named("Plot")!.Child("House")!.Position.Flat());
        town.Play($"tap screen {house.X:0} {Screen.Size.Y - house.Y:0}, expect scene Serialized_DIY_House_EmptyHouse");
        // Going in by way of the house, not the guide, has to finish the tutorial too.
        Assert.True(TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.DiyHouseMap));
    }

    /// <summary>
    /// The plot is on the second page. The test turns to the third before the snail comes, waits
    /// long enough for it, and then turns back.
    /// </summary>
    [Fact]
    public void The_snail_invites_the_player_into_a_new_house_only_while_the_house_is_visible() =>
        town.Play("scene Main, tap ToRight, wait 0.3, tap Plot, tap ToRight, wait 3, expect gone Snail, tap ToLeft, expect visible Snail");

    [Fact]
    public void Opening_the_first_map_makes_the_game_ready_to_add_places()
    {
        town.Play("scene Main_Lite");
        Assert.True(RemoteScenesInitializer.IsReadyToInitialize);
    }

    [Fact]
    public void The_map_opens_where_it_was_closed() =>
        town.Play("""
            scene Main, tap ToRight, wait 0.3, tap Home, expect scene MainMenu, tap Map
            expect scene Main, expect Camera at 17.8 0, expect visible ToLeft
            """);

    [Fact]
    public void The_map_opens_where_it_was_closed_after_a_link_into_the_menu()
    {
        // Start is opened first here and in the other tests with links, before
        // ProcessDeepLinkManager.Instance is used.
        town.Play("scene Start, wait 0.1, scene Main, tap ToRight, wait 0.3");
        // This link is followed at once, out of the open map. OpenDeepLink in the tests below is
        // instead called before the menu or map is opened, and takes effect after that.
        ProcessDeepLinkManager.Instance!.FollowDuringPlay("brisklet://vessasworld?MainMenu/");
        town.Play("expect scene MainMenu, tap Map, expect scene Main, expect Camera at 17.8 0");
    }

    /// <summary>Content may open the map on top of another scene.</summary>
    [Fact]
    public void The_map_can_return_to_its_last_page_after_being_hidden()
    {
        town.Play("scene Main, tap ToRight, wait 0.3, expect Camera at 17.8 0");
        var map = FullGame.Get<HandleScrollableMap>().Object;
        // Hiding and showing the map puts it back on the first page. ShowMapLastState is what
        // brings back the page from before, together with its left arrow.
        map.Active = false;
        map.Active = true;
        town.Play("wait 0.1, expect Camera at 0 0");
        FullGame.Get<MapButtonController>().ShowMapLastState();
        town.Play("wait 0.1, expect Camera at 17.8 0, expect visible ToLeft");
    }

    [Fact]
    public void A_link_to_a_map_position_opens_the_page_with_that_position()
    {
        town.Play("scene Start, wait 0.1");
        // The camera goes to the page that contains the position, not to the position itself: 38.5
        // lies on the third page, which reaches from 26.7 to 44.5 and has its middle at 35.6.
        ProcessDeepLinkManager.Instance!.OpenDeepLink("brisklet://vessasworld?Main/38.5,-1/");
        town.Play("scene Main_Lite, expect scene Main, expect Camera at 35.6 0");
    }

    [Fact]
    public void A_link_to_a_place_opens_once_the_list_of_places_is_loaded()
    {
        town.Play("scene Start, wait 0.1");
        ProcessDeepLinkManager.Instance!.OpenDeepLink("brisklet://vessasworld?Serialized_Home/4,1/");
        // Only the x of 4,1 shows in the camera's position; its y stays 0.
        town.Play("scene MainMenu, expect scene Serialized_Home, expect Camera at 4 0"); // the link also names a position in the place
    }
}
