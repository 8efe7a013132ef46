/*
 * Checks the menu of festival places in the game with a few files replaced by the texts below. The
 * first lists the places, the second builds a scene around the menu, and the availability file
 * decides how each place reacts to a tap. OpenMenu loads that scene and shows the menu, and the
 * tests continue with written steps. One test uses the real map instead, and one switches off the
 * network before opening the menu.
 */
using Engine.Interface;
using Engine.Objects;
using Game.Map;
using Game.Tests.App;

namespace Game.Tests.Map;

/// <summary>Tests a menu with four places: a free one, an available one, and two that will come later.</summary>
public sealed class ThemeMenuTests : IDisposable
{
    /// <summary>
    /// The keys are the names used in the availability file. Spring and Summer share the scene
    /// Shed, so one small scene is enough for both places that can be opened.
    /// </summary>
    private const string Festivals = """
        {
          "RemoteSceneData": {
            "Spring": { "sceneName": "Shed", "label": "Spring" }, "Summer": { "sceneName": "Shed", "label": "Summer" },
            "Autumn": { "sceneName": "Far", "label": "Autumn" }, "Winter": { "sceneName": "Farther", "label": "Winter" }
          }
        }
        """;

    /// <summary>
    /// Offer and Announcement extend the same template and look alike inside, so the steps have to
    /// name them with their full path.
    /// </summary>
    private const string Menu = """
        {
          "#Camera": { "Camera": {} }, "#KnownPlaces": { "extends": "known-places" }, "#Voices": { "extends": "voices" },
          "#Interface": {
            "Canvas": {}, "#Festivals": { "extends": "places-menu", "#Sheet": { "ThemeButtonsCreator": { "sceneType": "Festival" } } },
            "#Downloads": { "extends": "downloads" }, "#Offer": { "extends": "place-offer" }, "#Announcement": { "extends": "place-offer" }
          }
        }
        """;

    /// <summary>
    /// Puts each of the four places into a different group. The availability comes from the
    /// network, so it is missing while the network is down.
    /// </summary>
    private readonly FullGame town = new(
        ("assets/festivals.json", Festivals), ("scenes/Menu.json", Menu), ("scenes/Shed.json", """{ "#Camera": { "Camera": {} } }"""),
        ("network/scene-availability.json", """
            {
              "freeFestivalScenes": ["Spring"], "availableFestivalScenes": ["Summer"],
              "comingSoonFestivalScenes": ["Autumn"], "comingNextFestivalScenes": ["Winter"]
            }
            """));

    public void Dispose() => town.Dispose();

    /// <summary>
    /// Cards are counted from 1 in the order of the list: 1 is Spring, which is free, and 4 is
    /// Winter, which comes last. Autumn, the third, must not react at all, while Winter's
    /// announcement closes without opening a scene.
    /// </summary>
    [Theory]
    [InlineData(1, "expect scene Shed")] // opens without a question
    [InlineData(2, "expect visible Offer/Sheet/Panel, tap Offer/Sheet/Panel/Yes, expect scene Shed")]
    [InlineData(3, "expect gone Offer/Sheet, expect gone Announcement/Sheet, expect scene Menu")]
    [InlineData(
        4,
        "expect visible Announcement/Sheet/Panel, tap Announcement/Sheet/Panel/Yes, wait 0.3, "
            + "expect gone Announcement/Sheet, expect scene Menu")]
    public void Free_available_and_coming_places_react_differently_to_a_tap(int card, string expectedSteps)
    {
        OpenMenu();
        town.Play($"tap PlaceCard[{card}], wait 0.7, {expectedSteps}");
    }

    [Fact]
    public void A_downloaded_place_opens_without_another_offer()
    {
        OpenMenu();
        // Accepting the offer downloads Summer and opens it, so the second visit begins with the
        // place already there.
        town.Play("tap PlaceCard[2], wait 0.7, tap Offer/Sheet/Panel/Yes, expect scene Shed");
        OpenMenu();
        // No step accepts an offer this time, so the scene can only open if none is made.
        town.Play("tap PlaceCard[2], expect scene Shed");
    }

    [Fact]
    public void The_dot_on_the_menu_button_disappears_when_the_menu_is_opened()
    {
        town.Play("scene Main, wait 0.5");
        // The menu is still closed, so inactive objects have to be included. The path picks out
        // the festivals' menu from any others on the map.
        var menu = Scenes.All<ThemeButtonsCreator>(inactiveToo: true).Find(static menu => menu.Path.Contains("Festivals"))!;
        menu.ShowHighlightOnMainButton();
        town.Play("expect visible ToFestivals/News, tap ToFestivals, wait 0.7, expect gone ToFestivals/News, expect visible PlaceCard");
        menu.ResetButtons(); // as when the player begins to drag the list
        // A drag that has begun and ended must leave the cards usable, which the following tap
        // checks.
        menu.OnDragEnded();
        town.Play("wait 0.3, tap PlaceCard, expect scene Shed");
    }

    [Fact]
    public void Reopening_the_menu_loads_places_that_failed_to_load_before()
    {
        // Must happen before the menu opens, because that is when it loads its places.
        town.Network.IsDown = true;
        OpenMenu();
        Assert.Empty(Scenes.All<ThemeMenuButton>());
        town.Play("expect visible Trouble");
        town.Network.IsDown = false;
        var menu = FullGame.Get<ThemeButtonsCreator>().Object;
        // Switching the object off and on again stands for closing and reopening the menu, without
        // loading the scene anew.
        menu.Active = false;
        menu.Active = true;
        town.Play("wait 0.3, expect gone Trouble");
        // All four names must appear once and in the order of the list, so a retry may not add
        // cards twice.
        Assert.Equal(
            ["Spring", "Summer", "Autumn", "Winter"],
            Scenes.All<ThemeMenuButton>().Select(static card => card.Object.Child("Name")!.Get<Label>()!.Text));
    }

    /// <summary>
    /// Loads the scene anew, so it also leads back from a place that was opened. The waits let the
    /// scene start and the overlay finish opening before a card is tapped.
    /// </summary>
    private void OpenMenu()
    {
        town.Play("scene Menu, wait 0.3");
        FullGame.Get<Trellum.UI.Overlay>("Festivals").Show();
        town.Play("wait 0.7");
    }
}
