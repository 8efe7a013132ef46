/*
 * Checks how a place's tutorial (FTUE) begins, ends and hands control to the player. Some tests
 * use Playroom, which can drag items and restart the place; the garden ones send scripted commands
 * to a HeadlessGame. The results are read from the running game through InputHandler.Instance and
 * the scene's FTUE, so the scene must be loaded first. Disabled inputs together with HasCompleted
 * being false mean that a tutorial is in progress.
 */
using System.Numerics;
using Engine.Objects;
using Engine.Platform;
using Game.App.Audio;
using Game.App.Navigation;
using Game.App.Touch;
using Game.Guided.FirstVisits;
using Game.Tests.Behaviours;
using Game.WorldModel;

namespace Game.Tests.Places;

public sealed class FirstVisitTests
{
    [Fact]
    public void A_place_starts_its_tutorial_only_on_the_first_visit()
    {
        using var room = new Playroom("Serialized_Classroom");
        room.WaitForRoom();
        room.Run(1);
        var cup = Scenes.First<Draggable>()!;
        Assert.False(Scenes.First<FTUE>()!.HasCompleted);
        Assert.False(InputHandler.Instance!.EnableInputs);

        room.Drag(cup, new Vector2(-3, -3)); // lifting the finger only continues the tutorial
        room.Run(1);
        // The cup is still at 3 although the finger went to -3, so the tutorial has used up this
        // drag.
        Assert.Equal(3, cup.Object.Position.X, 0.01f);
        Assert.True(Scenes.First<FTUE>()!.HasCompleted);

        room.Drag(cup, new Vector2(-3, -3));
        room.Run(1);
        Assert.Equal(-3, cup.Object.Position.X, 0.01f);

        room.Restart();
        Assert.True(InputHandler.Instance!.EnableInputs);
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void A_tutorial_is_postponed_if_its_character_is_missing()
    {
        using var room = new Playroom("Serialized_Holidays");
        room.WaitForRoom();
        room.Run(1);
        // Inputs are on although the tutorial isn't completed, so it still counts as open for a
        // later visit.
        Assert.Equal((true, false), (InputHandler.Instance!.EnableInputs, Scenes.First<FTUE>()!.HasCompleted));
    }

    [Fact]
    public void The_garden_tutorial_ends_without_input_after_a_few_seconds()
    {
        using var game = new HeadlessGame(new DollsHouse(), new GameOptions { ContentFolders = [Playroom.GameContent] });
        game.Play("scene Serialized_Theme_Garden, wait 3");
        Assert.True(InputHandler.Instance!.EnableInputs);
        Assert.True(Scenes.First<FTUE>()!.HasCompleted);
    }

    /// <summary>Lena waves on the first visit, but players shouldn't need a second touch because of that.</summary>
    [Fact]
    public void The_touch_that_ends_the_garden_tutorial_also_drags_the_item()
    {
        using var game = new HeadlessGame(new DollsHouse(), new GameOptions { ContentFolders = [Playroom.GameContent] });
        StartGardenTutorial(game);
        Assert.False(Scenes.First<FTUE>()!.HasCompleted);
        // A single press ends the tutorial and carries the can. A release in between would hide a
        // lost drag.
        game.Play("press WateringCan, wait 0.1, move 0 -2, wait 0.2, release, wait 1");
        Assert.Equal(0, Scenes.Named("WateringCan")!.Position.X, 0.5f);
        Assert.True(Scenes.First<FTUE>()!.HasCompleted);
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void A_tutorial_keeps_sound_effects_switched_off()
    {
        using var game = new HeadlessGame(new DollsHouse(), new GameOptions { ContentFolders = [Playroom.GameContent] });
        game.Play("scene Main");
        AudioPlayer.Instance!.ToggleSFXTrack();
        StartGardenTutorial(game);
        // The level only proves something while the tutorial is running, so HasCompleted is
        // compared with it.
        Assert.Equal((false, 0f), (Scenes.First<FTUE>()!.HasCompleted, AudioPlayer.Instance!.GetSFXMixerGroup()!.Level));
    }

    [Fact]
    public void An_item_that_is_never_saved_falls_down_and_can_be_picked_up()
    {
        using var room = new Playroom("Serialized_Holidays");
        room.WaitForRoom();
        room.Run(1);
        var chalk = Scenes.All<Draggable>().Single(static item => item.Name == "Chalk");
        Assert.True(chalk is { CanBePickedUp: true, Object.Position.Y: < 0 });
    }

    private static void StartGardenTutorial(HeadlessGame game)
    {
        game.Play("scene Serialized_Theme_Garden");
        // Inputs are also off while a place is being built, so the loading screen must be gone
        // too.
        game.RunUntil(static () => InputHandler.Instance is { EnableInputs: false } && !LoadingScreen.IsAnyShown);
        game.Run(0.2);
    }
}
