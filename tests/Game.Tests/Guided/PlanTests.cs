/*
 * Checks the plan of the house by tapping through it in a headless game. Home opens the plan, a
 * tap on a room leads there, and opening the plan again shows through Here which room it takes the
 * player to be in. The saved progress has to be set before the scene is played, as the constructor
 * does.
 */
using Engine.Objects;
using Engine.Platform;
using Engine.Storage;
using Game.App.Cameras;
using Game.App.Storing;
using Game.Guided;
using Game.Tests.Behaviours;

namespace Game.Tests.Guided;

/// <summary>The plan of grandma's house, once all its rooms are open.</summary>
public sealed class PlanTests : IDisposable
{
    private readonly HeadlessGame game = new(new DollsHouse(), new GameOptions { ContentFolders = [Playroom.GameContent] });

    public PlanTests()
    {
        // With the introduction and the unlock animation stored as done, neither should get in the
        // way of the taps.
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.Introduction);
        Settings.SetFlag("displayed_grandmablueprint_unlock_animation", true);
        game.Play("scene Serialized_GrandmaUpstairs, wait 0.5");
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_room_is_reached_at_a_touch_wherever_it_lies_and_the_plan_shows_where_one_is()
    {
        game.Play("tap Interface/Home, wait 0.5");
        Assert.Equal("ReadingRoomGrandmaMapButton", Here);
        // The bedroom lies in the scene that is already open, so the plan closes and the camera
        // moves.
        game.Play("tap Plan/Sheet/House/Bedroom, wait 1.5, expect gone Plan/Sheet, expect Camera at 12 0");
        game.Play("tap Interface/Home, wait 0.5");
        Assert.Equal("Bedroom", Here);
        // The kitchen lies in another scene, so the tap has to change the scene and then choose
        // the waypoint. That one is called Pantry, while the plan calls the room Kitchen.
        game.Play("tap Plan/Sheet/House/Kitchen, expect scene Serialized_GrandmaDownstairs, wait 0.5");
        Assert.Equal(CameraWaypoints.WaypointName.Pantry, CameraWaypoints.CurrentWaypointName);
        game.Play("tap Interface/Home, wait 0.5");
        Assert.Equal("Kitchen", Here);
        Assert.Empty(game.Complaints);
    }

    /// <summary>The room whose sign is seen.</summary>
    private static string? Here => Scenes.All<Game.Guided.House.GrandmaHouseBlueprintButton>().Find(static room => room.Object.Child("Here") is { IsActive: true })?.Name;
}
