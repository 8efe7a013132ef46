/*
 * Checks the screen on which the player chooses between own scenes and the online gallery, in a
 * small stage written as JSON instead of the game's real content. The three texts describe the
 * templates, the assets and the stage, and refer to each other by name. The test opens the gallery
 * twice, presses its tab and closes the screen, and follows the dot on the tab as well as the
 * change between picker and map.
 */
using Engine.Interface;
using Game.App.Storing;
using Game.Guided;
using Game.Map;
using Game.Tests.App;
using Trellum.UI;

namespace Game.Tests.Map;

public sealed class ScenePickerTests
{
    /// <summary>
    /// Templates for the parts that the tabs and the gallery create. A plain # stands for the
    /// object itself and #Dot for its child. The dot begins inactive, so it is visible only if the
    /// highlighter switches it on.
    /// </summary>
    private const string Templates = """
        "Tab": {
          "extends": "button", "TabButton": { "actualButton": "#", "button": "#", "buttonImage": "#" },
          "TutorialHighLighter": { "notificationDot": "#Dot" }, "#Dot": { "active": false }
        },
        "Page": { "anchor": "fill", "TabSection": {} },
        "Card": {
          "Image": {}, "Label": {}, "Button": {},
          "ObjectGalleryButton": { "child": "#", "displayImage": "#", "displayName": "#", "downloadButton": "#" }
        },
        "Gallery": {
          "anchor": "fill", "TabSection": {},
          "OnlineGalleryGenerator": { "objectGalleryButtonPrefab": "Card", "apiData": "Here" }
        }
        """;

    /// <summary>
    /// The gallery's apiData is called "Here" and refers to the flag "Live", so both names must
    /// match the ones in the template.
    /// </summary>
    private const string Assets = """{ "LiveBuildFlag": { "Live": {} }, "APIData": { "Here": { "liveBuildFlag": "Live" } } }""";

    /// <summary>
    /// The onlineKey must equal the sectionName of the second section, or the picker can't find the
    /// gallery's tab. The first section names no tabSection and so uses the default page. The hub
    /// and its panel begin inactive, as before the first visit.
    /// </summary>
    private const string Scene = """
        {
          "extends": "stage",
          "#Screen": {
            "#Map": {},
            "#Hub": {
              "active": false, "anchor": "fill",
              "ScenePicker": { "tabOverlay": "#Book", "onlineKey": "Online", "mainCanvas": "#Hub", "map": "#Map", "closeButton": "#Cross" },
              "#Book": {
                "anchor": "fill",
                "Trellum.UI.TabOverlay": {
                  "root": "#Panel", "buttonsParent": "#Tabs", "sectionParent": "#Pages",
                  "defaultTabButton": "Tab", "defaultTabSection": "Page",
                  "sectionData": [{ "sectionName": "Own" }, { "sectionName": "Online", "tabSection": "Gallery" }]
                },
                "#Panel": {
                  "active": false, "anchor": "middle", "size": [800, 800],
                  "#Tabs": { "anchor": "top", "Row": {} }, "#Pages": { "anchor": "middle", "size": [600, 600] }
                }
              },
              "#Cross": { "extends": "button", "at": [700, 0] }
            }
          }
        }
        """;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_gallery_tab_has_a_dot_until_pressed_and_closing_the_picker_returns_to_the_map(bool hasFinishedIntroduction)
    {
        using var game = new SmallGame(Scene, Templates, Assets);
        // Must be stored before the gallery is opened, because the dot depends on it.
        if (hasFinishedIntroduction) TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.Introduction);
        var picker = game.Get<ScenePicker>();
        var pickerScreen = picker.Object;
        // The map is next to the picker's screen, not inside it, so it is reached through their
        // parent.
        var map = pickerScreen.Parent!.Child("Map")!;
        // The second visit shows that the dot doesn't come back after the tab was pressed.
        for (var visit = 0; visit < 2; visit++)
        {
            picker.OpenOnlineGallery();
            Assert.Equal((true, false, "Online"), (pickerScreen.Active, map.Active, game.Get<TabOverlay>().SectionName));
            var tab = game.Get<TabOverlay>().GetTabButton("Online")!;
            // With a finished introduction this is true on visit 0 and false on visit 1. Without
            // it, it is false on both.
            Assert.Equal(hasFinishedIntroduction && visit == 0, tab.Object.Child("Dot")!.Active);
            tab.Get<Button>()!.Click();
            Assert.False(tab.Object.Child("Dot")!.Active);
            // Pressing the tab counts as having seen the highlight only if the introduction is
            // finished. Otherwise the dot is still to come.
            Assert.Equal(hasFinishedIntroduction, TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.OnlineHighlight));
            // Closing also prepares the next round, which expects to find the map open and the
            // picker closed.
            pickerScreen.Child("Cross")!.Get<Button>()!.Click();
            Assert.Equal((false, true), (pickerScreen.Active, map.Active));
        }
    }
}
