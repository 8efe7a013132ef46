/*
 * Checks how the game takes up places that are announced over the network: sorting them into
 * lists, showing them on the map, downloading them, and marking new ones with a dot. Most tests
 * replace content by handing FullGame pairs of a path and a text, above all
 * network/scene-availability.json, which says what places there are. They then open the map and
 * wait, because the list is loaded while the game runs. New content is simulated by setting
 * town.Network.HasNewContent and then restarting, in that order.
 */
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Game.Map;
using Game.Tests.App;
using Game.UserScenes;
using Trellum.UI;

namespace Game.Tests.Map;

public sealed class NewPlacesTests
{
    /// <summary>
    /// A menu with three buttons, each with a dot that is hidden at first, so a visible dot was
    /// switched on by the game. The buttons stand 300 apart so that a tap meets only one.
    /// </summary>
    private const string Signposts = """
        {
          "#Camera": { "Camera": {} }, "#KnownPlaces": { "extends": "known-places" }, "#Voices": { "extends": "voices" },
          "#Loader": { "MainMenuLoader": {} },
          "#Interface": {
            "Canvas": {},
            "MapButtonsHighlightManager": { "mainButton": "#Main", "airportPinButton": "#Airport", "festivalButton": "#Festival" },
            "#Main": {
              "extends": "round-button", "at": [-300, 0], "TutorialHighLighter": { "notificationDot": "#MainDot" },
              "#MainDot": { "active": false, "Image": { "picture": "ui/dot" } }
            },
            "#Airport": {
              "extends": "round-button", "TutorialHighLighter": { "notificationDot": "#AirportDot" },
              "#AirportDot": { "active": false, "Image": { "picture": "ui/dot" } }
            },
            "#Festival": {
              "extends": "round-button", "at": [300, 0], "TutorialHighLighter": { "notificationDot": "#FestivalDot" },
              "#FestivalDot": { "active": false, "Image": { "picture": "ui/dot" } }
            }
          }
        }
        """;

    /// <summary>
    /// Three kinds of damage: text that isn't JSON, JSON whose root is a list instead of an object,
    /// and a proper object with an unknown name and nulls in it.
    /// </summary>
    [Theory]
    [InlineData("{ nonsense")]
    [InlineData("[]")]
    [InlineData("""{ "availableMapScenes": ["Atlantis", null], "newScenes": [null], "otherScenes": null }""")]
    public void Built_in_places_open_despite_a_damaged_list_of_places(string list)
    {
        using var town = new FullGame(("network/scene-availability.json", list));
        town.Play("scene Main, tap House, expect scene Serialized_Home");
    }

    /// <summary>The developers sort places into lists, each of which is for one menu or for the map.</summary>
    [Fact]
    public void Places_are_sorted_into_the_lists_from_the_network()
    {
        // The three arrays of this test belong together by position: the first name goes into the
        // first list and is expected in the first property. An entry added to one needs its
        // partner at the same place in the other two.
        string[] names =
        [
            "Shop", "Cafe", "Market", "Moon", "Garden", "Meadow", "Picnic", "Birthday Party", "Our House", "Moon House", "Bath House",
            "School", "Tower", "Tree House", "Boat House", "Burrow",
        ];
        string[] lists =
        [
            "freeCityScenes", "availableCityScenes", "comingSoonCityScenes", "comingNextCityScenes", "freeFestivalScenes",
            "availableFestivalScenes", "comingSoonFestivalScenes", "comingNextFestivalScenes",
            "freeMapScenes", "availableMapScenes", "comingSoonMapScenes", "comingNextMapScenes", "availableDiyHouseScenes",
            "comingSoonDiyHouseScenes", "comingNextDiyHouseScenes", "scenesToDelete",
        ];
        // With two dollar signs single braces are plain text and double ones hold a value. The
        // result begins { "freeCityScenes": ["Shop"], "availableCityScenes": ["Cafe"]. Zip stops
        // at the shorter array, but a list left out would stay empty and fail below.
        using var town = new FullGame((
            "network/scene-availability.json",
            $$"""{ {{string.Join(", ", lists.Zip(names, static (list, name) => $"\"{list}\": [\"{name}\"]"))}} }"""));
        town.Play("scene Main, wait 0.5");
        // Static, and filled once the list has been loaded, hence the wait before it.
        var places = RemoteScenesInitializer.remoteScenesData!;
        IReadOnlyList<RemoteSceneData>[] found =
        [
            places.FreeCityScenes, places.AvailableCityScenes, places.ComingSoonCityScenes, places.ComingNextCityScenes,
            places.FreeFestivalScenes, places.AvailableFestivalScenes, places.ComingSoonFestivalScenes, places.ComingNextFestivalScenes,
            places.FreeMapScenes, places.AvailableMapScenes, places.ComingSoonMapScenes, places.ComingNextMapScenes,
            places.AvailableDiyHouseScenes, places.ComingSoonDiyHouseScenes, places.ComingNextDiyHouseScenes, places.ScenesToDelete,
        ];
        // Single fails unless a list has exactly one entry, so a place that landed in two lists is
        // noticed as well as one that is missing.
        Assert.Equal(names, found.Select(static scenes => Assert.Single(scenes).Name));
    }

    [Fact]
    public void A_house_listed_as_available_and_coming_soon_is_shown_as_coming_soon()
    {
        // Tower is in both lists and Tree House only in the first, so the plus on Tree House shows
        // that available houses do get one, and that Tower lost it to the other list.
        using var town = new FullGame((
            "network/scene-availability.json",
            """{ "availableDiyHouseScenes": ["Tree House", "Tower"], "comingSoonDiyHouseScenes": ["Tower"] }"""));
        town.Play("""
            scene Main, wait 0.5, tap ToRight, tap ToRight, tap ToRight, wait 0.5
            expect visible TreeHouse/Plus, expect gone Tower/Plus, expect visible Tower/Soon
            """);
    }

    [Fact]
    public void A_place_without_a_picture_in_the_skin_shows_its_own_picture()
    {
        // Both sets of pictures in the skin are empty, so neither an open place like Shop nor a
        // coming one like School finds itself there.
        using var town = new FullGame(("assets/looks.json", """{ "Skin": { "Open": {}, "Later": {} } }"""));
        town.Play("scene Main, wait 0.5, expect visible Shop, expect visible School");
    }

    [Fact]
    public void Reopening_an_offer_while_its_pictures_load_shows_each_picture_once()
    {
        using var town = new FullGame();
        town.Play("scene Main, wait 0.5");
        var offer = FullGame.Get<SceneDownloadConfirmationOverlay>("Offer");
        var garden = Assets.Get<RemoteSceneData>("Garden");
        // No frame runs between the two openings, so the second begins before pictures asked for
        // by the first can have been added.
        for (var opening = 0; opening < 2; opening++)
        {
            offer.overlay.Dismiss();
            offer.overlay.Show();
            offer.Show(garden);
        }
        town.Play("wait 0.5");
        // Garden has two pictures. If those of the first opening were added too, there would be
        // more.
        Assert.Equal(2, offer.Object.FindBelow<HorizontalSlideView>()!.ContentParent.Children.Count);
    }

    [Theory]
    [InlineData("Picnic", "places")]
    [InlineData("Shop", "")] // came with the game, and needs no catalogue
    public void While_a_place_on_the_device_opens_an_invisible_screen_catches_touches(string place, string catalogue)
    {
        using var town = new FullGame();
        town.Play("scene Main, wait 0.5");
        // Set by the callback of the download, and what ends the loop below.
        var isDone = false;
        AddressableDownloader.DownloadAddressableAsset(place, () => isDone = true, catalogue);
        var sheet = Scenes.Named("PleaseWait")!.Child("Sheet")!;
        // The screen has to catch touches right away, before even one frame has run, or a quick
        // second tap could get through.
        Assert.True(sheet.Active);
        // Runs a frame before each check and stops with the one in which the download reports its
        // end, since the sheet needn't be active any longer then. Active with an alpha of 0 means
        // that it catches touches without being seen.
        for (town.Game.RunFrame(); !isDone; town.Game.RunFrame()) Assert.Equal((true, 0), (sheet.Active, sheet.Get<Fade>()!.Alpha));
    }

    [Fact]
    public void A_button_can_download_a_place_and_run_interactions_when_done()
    {
        // The button's click starts the download of Garden, and onLoaded activates Here. Here is
        // inactive at first, so seeing it proves that the interactions ran.
        using var town = new FullGame(("scenes/Shop.json", """
            {
              "#Camera": { "Camera": {} }, "#KnownPlaces": { "extends": "known-places" }, "#Voices": { "extends": "voices" },
              "#Interface": {
                "Canvas": {}, "#Downloader": { "extends": "downloads" },
                "#Get": {
                  "extends": "round-button", "RemoteSceneDownloader": { "onLoaded": ["#Here Activate"] },
                  "Button": { "onClick": [{ "do": "RemoteSceneDownloader.DownloadScene", "with": "Garden" }] }
                },
                "#Here": { "active": false, "at": [300, 0], "picture": "ui/dot" }
              }
            }
            """));
        town.Play("scene Shop, wait 0.5, expect gone Here, tap Get, wait 1, expect visible Here");
        // Downloaded places are looked up by the name of their scene, not by the name of the
        // asset.
        Assert.True(RemoteScenesList.HasDownloadedScene(Assets.Get<RemoteSceneData>("Garden").sceneName));
    }

    [Fact]
    public void A_new_place_on_the_map_has_a_dot_until_tapped()
    {
        // Goes through Start each time, so that all three visits to the map take the same path.
        const string openMap = "scene Start, wait 0.5, scene Main, wait 0.5";
        using var town = new FullGame(
            ("assets/shop.json",
                """{ "RemoteSceneData": { "Shop": { "sceneName": "Serialized_Shop", "remoteKey": "shop", "label": "Shop" } } }"""),
            ("network/scene-availability.json",
                """{ "availableMapScenes": ["Shop"], "newScenes": [{ "sceneAddress": "Shop", "state": 0 }] }"""));
        // The shop is already listed as new, but at the first start there is nothing older to
        // compare it with, so it gets no badge.
        town.Play($"{openMap}, expect gone Shop/Badge/New");
        town.Network.HasNewContent = true;
        town.Restart();
        town.Play($"{openMap}, expect visible Shop/Badge/New, expect visible Shop/Badge/Dot, tap Shop, wait 0.7");
        // The tap removes only the dot. The badge that says new stays, even when the map is opened
        // again.
        town.Play($"{openMap}, expect visible Shop/Badge/New, expect gone Shop/Badge/Dot");
    }

    [Fact]
    public void The_button_of_a_menu_with_a_new_place_has_a_dot_until_tapped()
    {
        using var town = new FullGame(
            ("scenes/Signposts.json", Signposts),
            ("network/scene-availability.json",
                """{ "availableFestivalScenes": ["School"], "newScenes": [{ "sceneAddress": "School", "state": 0 }] }"""));
        // At the first start everything is new, so nothing is marked.
        OpenSignposts();
        town.Play("expect gone FestivalDot");
        town.Network.HasNewContent = true;
        town.Restart();
        OpenSignposts();
        // School is in a festival list, so the festival button is marked, and the main button
        // along with it. The airport button shows that the mark isn't simply put on all.
        town.Play("expect visible FestivalDot, expect visible MainDot, expect gone AirportDot");
        // It was the only new place, so the main button's dot has to go together with the
        // festival's.
        town.Play("tap Festival, expect gone FestivalDot, expect gone MainDot");

        void OpenSignposts()
        {
            town.Play("wait 0.5, scene Signposts");
            // Called by hand once the scene is open and the list of places had time to load; the
            // dots are then given 0.3 seconds to appear.
            FullGame.Get<MapButtonsHighlightManager>().Initialize();
            town.Play("wait 0.3");
        }
    }
}
