/*
 * Opens the catalogue of items in a running playroom, chooses tabs, packs and paints in it and
 * checks what it shows and what the place would save. Several tests leave in an unusual way, by a
 * restart, a link or the gallery, because the catalogue must then tidy up without its close
 * button. What was chosen is read from BGPicker's serialized state, and what is offered from the
 * tabs and buttons themselves. After a restart or a change of place, a test waits for the room and
 * looks its objects up again.
 */
using Engine.Interface;
using Engine.Objects;
using Engine.Storage;
using Game.Picker;
using Game.Tests.Behaviours;
using Game.UserScenes;
using Trellum.UI;

namespace Game.Tests.Picker;

/// <summary>
/// Tests what the catalogue of items offers, and that it returns the samples of wallpaper and paint to the place when it closes.
/// </summary>
public sealed class PanelTests : IDisposable
{
    private readonly Playroom room = new("Serialized_DIY_House_EmptyHouse", Playroom.GameContent);

    public PanelTests()
    {
        room.WaitForRoom();
        room.Run(0.5);
    }

    /// <summary>
    /// Looked up at each use rather than kept, because one test changes the place in between and
    /// must then see the tabs of the current catalogue.
    /// </summary>
    private static TabOverlay Pages => ObjectPicker.ObjectInstance!.Get<TabOverlay>()!;

    public void Dispose() => room.Dispose();

    [Fact]
    public void Choosing_wallpaper_and_paint_in_the_catalogue_returns_all_samples_to_the_place()
    {
        // Remembers the samples before the catalogue is opened for the first time, as the measure
        // for the checks after closing and after the restart.
        var samples = GetSampleNames();
        room.Play("tap Things, wait 0.8, tap RoomTab[5], wait 0.3, tap Cells/Clouds, wait 0.2");
        room.Play("""
            tap FloorPaints, wait 0.2, tap Cells/ColorBlob[3], wait 0.2
            drag Shade/Track/Knob to Shade/Dark, wait 0.2, tap Kinds/Column/Floors, wait 0.2
            """);
        room.Play("tap ThingCatalogue/Panel/Close, wait 0.6");
        var chosen = Scenes.First<BGPicker>()!.Serialize();
        Assert.Equal(
            ("Clouds", "PlainFloor"), (chosen.bgReskinnerMap![BGPicker.WALL_SECTION], chosen.bgReskinnerMap[BGPicker.FLOOR_SECTION]));
        // Dragging the knob towards the dark end must lower the stored value; the limit leaves
        // room for where exactly the knob stops.
        Assert.True(chosen.bgSliderValueMap![BGPicker.FLOOR_SECTION] < 0.9);
        Assert.Equal(samples, GetSampleNames());

        // Leaving while the panel is open must neither take samples away nor lose the look chosen last.
        room.Play("tap Things, wait 0.8, tap Cells/Planks, wait 0.2");
        // Restarts without closing the catalogue, so both the samples and the floor tapped last
        // depend on what happens on leaving.
        room.Restart();
        room.WaitForRoom();
        Assert.Equal(samples, GetSampleNames());
        Assert.Equal("Planks", GetSavedLook(BGPicker.FLOOR_SECTION));
        room.Play("tap Things, wait 0.8, tap RoomTab[5], wait 0.3, tap Cells/Stripes, wait 0.2");
        new DollsHouse().Follow("brisklet://vessasworld?MainMenu/");
        room.Play("expect scene MainMenu, scene Serialized_DIY_House_EmptyHouse");
        room.WaitForRoom();
        // The link was followed with the catalogue open, so the wallpaper must have been saved on
        // this way out too.
        Assert.Equal("Stripes", GetSavedLook(BGPicker.WALL_SECTION));
        Assert.Empty(room.Problems);

        static string GetSavedLook(string section) => Scenes.First<BGPicker>()!.Serialize().bgReskinnerMap![section];

        // Starts from the first button of each section and lists all children of its parent, so a
        // sample that is missing, added or in another order changes the result. The names are
        // copied into a list at once and aren't affected by later changes.
        static IEnumerable<string> GetSampleNames() =>
        [
            .. Scenes.First<BGPicker>()!.sectionToButtonsMap.Values.SelectMany(static section => section[0].Object.Parent!.Children)
                .Select(static sample => sample.Name)
        ];
    }

    [Fact]
    public void The_catalogue_and_its_questions_are_closed_when_a_link_leads_to_the_menu()
    {
        // Leaves two layers open, the catalogue and the offer above it, and the link has to close
        // both.
        room.Play("tap Things, wait 0.8, tap MorePacks, wait 0.3, tap Cards/Market, wait 0.7, expect visible PackOffer/Sheet");
        new DollsHouse().Follow("brisklet://vessasworld?MainMenu/");
        room.Play("expect scene MainMenu, wait 0.5, expect gone ThingCatalogue/Panel, expect gone PackOffer/Sheet");
    }

    [Fact]
    public void Opening_the_paints_marks_the_current_colour_and_changes_nothing()
    {
        const string yellow = "#fff0b8";
        const string mint = "#bfe6dc";
        OpenWallPaints();
        // Nothing has been chosen yet, so the mark must come from the colour that the wall already
        // has.
        Assert.Equal(yellow, GetSelectedColour());
        // Taps the same colour twice, since a second tap must not take the mark away, and then
        // visits the floor paints, since returning must not lose it either.
        room.Play("""
            tap Cells/ColorBlob[6], wait 0.2, tap Cells/ColorBlob[6], wait 0.2
            tap FloorPaints, wait 0.2, tap Kinds/Column/WallPaints, wait 0.2
            """);
        Assert.Equal(mint, GetSelectedColour());
        room.Play("tap ThingCatalogue/Panel/Close, wait 0.6");
        var chosen = GetSavedWall();
        room.Restart();
        room.WaitForRoom();
        OpenWallPaints();
        Assert.Equal(mint, GetSelectedColour());
        room.Play("expect visible Shade/Track/Knob, tap ThingCatalogue/Panel/Close, wait 0.6");
        // The paints were opened and closed without a choice, so colour and shade must equal the
        // values saved before the restart.
        Assert.Equal(chosen, GetSavedWall());

        void OpenWallPaints() => room.Play("tap Things, wait 0.8, tap RoomTab[5], wait 0.3, tap WallPaints, wait 0.2");

        // Gives null if no paint is marked and throws if several are, so comparing with one colour
        // also proves that it is the only mark.
        static string? GetSelectedColour() =>
            Scenes.First<BGPicker>()!.colorSelectMap[BGPicker.WALL_SECTION].buttons
                .SingleOrDefault(static paint => paint.Toggle.IsOn)?.hexColor;

        // Returns the three values as one tuple, which compares by value, so a change in any of
        // them makes the results differ.
        static object GetSavedWall()
        {
            var saved = Scenes.First<BGPicker>()!.Serialize();
            return (saved.bgColorMap!["Wall"], saved.bgColorInHexMap!["Wall"], saved.bgSliderValueMap!["Wall"]);
        }
    }

    [Fact]
    public void A_tab_closes_the_menu_of_packs_and_viewing_a_pack_keeps_the_selected_room_tab()
    {
        room.Play("tap Things, wait 0.8, tap RoomTab[2], wait 0.3, tap MorePacks, wait 0.3, expect gone CellRockingChair");
        // This tab was selected before the menu of packs was opened, and tapping it again must
        // still lead back to its items.
        room.Play("tap RoomTab[2], wait 0.3, expect visible CellRockingChair");
        room.Play("tap MorePacks, wait 0.3, tap Packs/List/Cards/Garden, wait 0.5, expect gone CellRockingChair, expect gone RoomTab[5]");
        // Returning to the house shows the rocking chair without a tap on its tab, so the
        // selection must have outlasted the visit to the garden.
        room.Play("""
            tap MorePacks, wait 0.3, tap Packs/List/Cards/House, wait 0.5
            expect visible CellRockingChair, expect visible RoomTab[5]
            """);
        Assert.Empty(room.Problems);
    }

    /// <summary>Outside houses, the panel begins with all items, whether or not the player has made any.</summary>
    [Fact]
    public void All_items_can_be_listed_again_after_opening_a_pack()
    {
        // Replaces the house from the constructor with a place that isn't one, so the test has to
        // wait for the room again.
        Scenes.Load("Serialized_DIY_Scene");
        room.WaitForRoom();
        room.Play("tap Things, wait 0.8, tap MorePacks, wait 0.3, tap Packs/List/Cards/Garden, wait 0.5, expect gone CellBread");
        room.Play("tap MorePacks, wait 0.3, tap Packs/List/Cards/Own, wait 0.5, tap RoomTab, wait 0.3, expect visible CellBread");
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void A_pack_that_was_deleted_from_the_disk_is_offered_for_download_again()
    {
        // Contains the whole way from the start to the downloaded pineapple, including the yes to
        // the offer. It can be played a second time only if that offer appears again.
        const string Download = """
            scene Main, scene Serialized_DIY_House_EmptyHouse, tap Things, wait 0.8, tap MorePacks, wait 0.3
            tap Cards/Market, wait 0.7, tap PackOffer/Sheet/Panel/Yes, wait 1, tap RoomTab, wait 0.3, expect visible CellPineapple
            """;
        room.Play(Download);
        // Throws if the folder doesn't exist, so it also shows that the first download was stored
        // on the disk.
        Directory.Delete(DataFolder.Resolve("Packs"), recursive: true);
        room.Restart();
        room.Play(Download);
    }

    [Fact]
    public void The_catalogue_closes_for_the_gallery_and_reopens_afterwards()
    {
        var panel = ObjectPicker.ObjectInstance!.Get<ObjectPickerRedesigned>()!;
        room.Play("tap Things, wait 0.8, tap ToGallery, wait 1.5");
        Assert.False(panel.objectPickerOpened);
        // Escape leaves the gallery, and no button for the catalogue is tapped afterwards, so it
        // has to open again by itself.
        room.Play("key Escape, wait 1, expect visible CellBread");
        Assert.True(panel.objectPickerOpened);
    }

    [Fact]
    public void In_places_not_made_by_the_player_the_catalogue_offers_only_food_and_sports()
    {
        // Creates the two tabs while the house is open, using its first section as the last
        // argument. They must then be treated differently once another place is loaded.
        foreach (var name in (string[])["Food", "Sports"]) Pages.Create(name, null, null, Pages.Sections[0]);
        room.Play("tap Things, wait 0.8, key Escape, wait 0.5");
        Scenes.Load("Serialized_Home");
        room.WaitForRoom();
        ObjectPicker.ObjectInstance!.Show();
        Assert.Equal(["Food"], GetVisibleTabs());
        // Sports stays hidden until it is opened on purpose, which must both show its tab and
        // select it.
        ObjectPicker.ObjectInstance.Get<ObjectPickerRedesigned>()!.OnSportsSectionOpened();
        Assert.Equal(["Food", "Sports"], GetVisibleTabs());
        Assert.Equal("Sports", Pages.SectionName);
        ObjectPicker.ObjectInstance.Hide();

        static IEnumerable<string> GetVisibleTabs() =>
            Pages.Sections.Select(static section => section.Object.Name).Where(static name => Pages.GetTabButton(name)!.Object.Active);
    }

    [Fact]
    public void During_a_tutorial_only_the_wanted_item_can_be_chosen_in_the_catalogue()
    {
        var catalogue = ObjectPickerTutorialContextSetter.Instance!;
        room.Play("tap Things, wait 0.8");
        catalogue.SetContext("Kitchen");
        catalogue.GetSortingButton("Kitchen", "Cups");
        catalogue.GetTabSection("Kitchen")!.DisableSectionButtons(exceptFor: "Teapot");
        // Taps other tabs that must have no effect, which is why the section is still the kitchen
        // afterwards.
        room.Play("tap Tables, tap RoomTab[2], wait 0.2, tap Cups, wait 0.3");
        Assert.Equal("Kitchen", Pages.SectionName);
        var cells = catalogue.GetTabSection("Kitchen")!.DIYButtonsList;
        Assert.Equal(["Teapot"], cells.Where(static cell => cell.Get<Button>()!.IsUsable).Select(static cell => cell.Name));

        catalogue.Reset();
        // Uses the cells collected before the reset, so those that were blocked must be usable
        // again.
        Assert.All(cells, static cell => Assert.True(cell.Get<Button>()!.IsUsable));
        // The same tab was ignored during the tutorial and has to react now.
        room.Play("tap RoomTab[2], wait 0.3, expect visible CellRockingChair");
    }
}
