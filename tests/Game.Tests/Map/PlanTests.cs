/*
 * Plays the complete game to check how the plan is opened, left and used to move between rooms,
 * and when the fox points out the way to it. The constructor stores the progress that the plan
 * needs and then opens the upper floor, where each test begins. The tests move on from there with
 * written steps and look at the plan's sheet, the camera and the marked room. Many of them end by
 * checking that the game reported no problems.
 */
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Engine.Storage;
using Game.App.Cameras;
using Game.App.Services;
using Game.App.Storing;
using Game.Guided;
using Game.Tests.Behaviours;

namespace Game.Tests.Map;

/// <summary>Tests the plan of grandma's house, once all its rooms are open.</summary>
public sealed class PlanTests : IDisposable
{
    /// <summary>
    /// Field initializers run before the constructor's body, so the game already exists when the
    /// progress is stored there.
    /// </summary>
    private readonly HeadlessGame game = new(new DollsHouse(), new GameOptions { ContentFolders = [Playroom.GameContent] });

    public PlanTests()
    {
        // Both marks have to be set before the scene opens, or the introduction and the unlock
        // animation could get in the way of the taps.
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.Introduction);
        Settings.SetFlag("displayed_grandmablueprint_unlock_animation", true);
        game.Play("scene Serialized_GrandmaUpstairs, wait 0.5");
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void Tapping_a_room_on_the_plan_opens_the_room_and_marks_it_as_current()
    {
        // The way leads through three rooms. The bedroom is on the same floor, so only the camera
        // moves; the kitchen is in another scene. The plan is opened again after each step to read
        // the mark.
        game.Play("tap Interface/Home, wait 0.5");
        Assert.Equal("ReadingRoomGrandmaMapButton", CurrentRoom);
        game.Play("tap Plan/Sheet/House/Bedroom, wait 1.5, expect gone Plan/Sheet, expect Camera at 12 0");
        game.Play("tap Interface/Home, wait 0.5");
        Assert.Equal("Bedroom", CurrentRoom);
        game.Play("tap Plan/Sheet/House/Kitchen, expect scene Serialized_GrandmaDownstairs, wait 0.5");
        // The kitchen's button leads to a waypoint with a different name, Pantry.
        Assert.Equal(CameraWaypoints.WaypointName.Pantry, CameraWaypoints.CurrentWaypointName);
        game.Play("tap Interface/Home, wait 0.5");
        Assert.Equal("Kitchen", CurrentRoom);
        Assert.Empty(game.Problems);
    }

    /// <summary>A sign in town leads to the plan. The developers can switch off the camera flight on the way there.</summary>
    [Theory]
    [InlineData("flight", false)]
    [InlineData("at_once", true)]
    public void The_sign_in_town_opens_the_plan_with_or_without_a_camera_flight(string setting, bool isAtOnce)
    {
        // The file is written before the restart so that the game starts with it. In this raw
        // string the double braces insert the setting, while single braces are part of the JSON.
        File.WriteAllText(DataFolder.Resolve(ConfigurationFile.FileName), $$"""{ "grandma_house_plan": "{{setting}}" }""");
        game.Restart();
        game.Play("expect scene Main_Lite, wait 3, tap ToGrandma, wait 0.3");
        // After 0.3 seconds a flight is still under way and the sheet is closed. Without a flight
        // it is already open.
        Assert.Equal(isAtOnce, Scenes.Named("Plan")!.Child("Sheet")!.Active);
        // From here on both settings must give the same result: the plan is open, and Escape
        // closes it with the camera at the sign.
        game.Play("wait 1.5, expect visible Plan/Sheet, key Escape, wait 1, expect Camera at 17.8 0, expect gone Plan/Sheet");
        Assert.Empty(game.Problems);
    }

    /// <summary>
    /// The way to the plan starts at the sign or at grandma's place further right, and is
    /// interrupted by opening a menu or by moving on along the map.
    /// </summary>
    [Theory]
    [InlineData("tap ToGrandma", "ToScenes")]
    [InlineData("tap ToGrandma", "ToRight")]
    [InlineData("tap ToRight, wait 0.5, tap Grandma", "ToScenes")]
    public void The_plan_stays_closed_if_the_player_goes_elsewhere_on_the_way_to_grandma(string way, string button)
    {
        game.Play($"scene Main, wait 1, {way}");
        // Clicks in code right after the last tap, before the game runs any further, so the way to
        // the plan has only just begun.
        Scenes.Named(button)!.Get<Button>()!.Click();
        // Longer than the 1.8 seconds after which the plan is open in the test above, so a plan
        // that opens late would be noticed.
        game.Run(2);
        Assert.False(Scenes.Named("Plan")!.Child("Sheet")!.Active);
    }

    /// <summary>After a link into the garden, the map opens at the garden's door, where the way to grandma can't be seen.</summary>
    [Fact]
    public void The_fox_explains_the_way_to_grandma_only_if_the_way_is_visible()
    {
        // Both visits end with the same wait of four seconds. The fox in the second one shows that
        // this is long enough, so its absence in the first is not just a delay.
        game.Play("scene Serialized_Theme_Garden, wait 0.5, tap Interface/Home, expect scene Main, wait 4, expect gone Fox");
        game.Play("scene Serialized_Shop, wait 0.5, tap Interface/Home, expect scene Main, wait 4, expect visible Fox");
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void The_fox_explains_the_way_to_grandma_only_while_no_menu_covers_it()
    {
        game.Play("scene Serialized_Shop, wait 0.5, tap Interface/Home");
        // Waits for the button itself rather than for a fixed time, so that the menu opens as
        // early as possible.
        game.RunUntil(static () => Scenes.Active.Name == "Main" && Scenes.Named("ToFestivals") is not null);
        Scenes.Named("ToFestivals")!.Get<Button>()!.Click(); // before the first places are unlocked
        // Five seconds are more than the fox needs in the test above. It must appear once Escape
        // has closed the menu, and leave again when the menu is reopened.
        game.Play("wait 5, expect gone Fox, key Escape, expect visible Fox, tap ToFestivals, wait 0.5, expect gone Fox");
        Assert.Empty(game.Problems);
    }

    /// <summary>The name of the room that is marked as the current one.</summary>
    private static string? CurrentRoom =>
        Scenes.All<Game.Map.House.GrandmaHouseBlueprintButton>().Find(static room => room.Object.Child("Here") is { IsActive: true })?.Name;
}
