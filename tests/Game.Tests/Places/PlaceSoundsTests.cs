/*
 * Checks which sounds play, and when they stop, for characters, dropped items, furniture and the
 * splash screen. Each test triggers something in a Playroom, runs it for a while, and asks
 * FindSound for a playing source by the start of its sound's name. Time has to pass between
 * trigger and check, because sources start and end only as the game runs.
 */
using System.Numerics;
using Engine.Audio;
using Engine.Content;
using Engine.Objects;
using Engine.Platform;
using Game.App.Touch;
using Game.Behaviours.Furniture;
using Game.Tests.Behaviours;
using Game.WorldModel;

namespace Game.Tests.Places;

public sealed class PlaceSoundsTests
{
    [Fact]
    public void A_tapped_character_greets_once()
    {
        using var place = new Playroom("Serialized_DIY_Scene", Playroom.GameContent);
        place.WaitForRoom();
        place.Put("Vessa", 0, -4).Get<Tappable>()!.Tap();
        place.RunFrame();
        var voice = FindSound("people-child-greet")!;
        // Runs just past the end of the greeting; a repeated or looping one would still be
        // playing.
        place.Run(voice.Sound!.Duration + 0.05);
        Assert.False(voice.IsPlaying);
    }

    [Theory]
    [InlineData("Cup", "hands-drop-tiles-light")]
    [InlineData("Towel", "hands-drop-cloth-light")]
    [InlineData("Frog", "hands-drop-cloth-light")]
    public void Only_hard_items_clink_on_tiles(string item, string sound)
    {
        using var bathroom = new Playroom("Serialized_Bathroom", Playroom.GameContent);
        bathroom.WaitForRoom();
        bathroom.Tap(new Vector2(0, 4)); // until the first touch, items land silently
        bathroom.Run(2); // until that touch is no longer heard
        Assets.Get<SceneObject>(item).Copy(new Vector3(0, -3, 0)).Get<Draggable>()!.Spawned();
        // Waits for any drop sound, so that a wrong one fails the comparison below instead of
        // never being found.
        bathroom.RunUntil(static () => FindSound("hands-drop") is not null);
        Assert.Equal(sound, FindSound("hands-drop")!.Sound!.Name);
    }

    [Fact]
    public void A_trampoline_is_heard_until_its_spring_rests()
    {
        using var place = new Playroom("Serialized_DIY_Scene", Playroom.GameContent);
        place.WaitForRoom();
        // As in the bathroom, landing is silent until the first touch.
        place.Tap(new Vector2(0, 4));
        place.Put("Trampoline", 0, -3.5f);
        // Vessa starts above the trampoline at y = -3.5 and falls onto it.
        Assets.Get<SceneObject>("Vessa").Copy(new Vector3(0, -1.8f, 0)).Get<Draggable>()!.Spawned();
        place.RunUntil(static () => FindSound("people-child-happy") is not null);
        Assert.NotNull(FindSound("reaction-boing"));
    }

    [Fact]
    public void The_door_of_a_washing_machine_is_heard_when_washing_begins()
    {
        using var place = new Playroom("Serialized_DIY_Scene", Playroom.GameContent);
        place.WaitForRoom();
        var machine = place.Put("WashingMachine", 0, -4.3f);
        // The door has to be open first, so that starting the machine makes it close and be heard.
        machine.Get<Door>()!.Open();
        place.Run(1);
        machine.Child("Opened/Open")!.Get<Tappable>()!.Tap();
        place.Run(0.2);
        Assert.NotNull(FindSound("furniture-fridge-close"));
        Assert.NotNull(FindSound("reaction-washer-loop"));
        // Opening the door must also end the looping sound of the washing.
        machine.Get<Door>()!.Open();
        place.Run(0.2);
        Assert.Null(FindSound("reaction-washer-loop"));
    }

    [Fact]
    public void Characters_are_seldom_heard_while_nobody_plays()
    {
        using var home = new Playroom("Serialized_Home", Playroom.GameContent);
        home.WaitForRoom();
        var secondsWithVoices = 0;
        for (var second = 0; second < 180; second++)
        {
            home.Run(1);
            if (FindSound("people-") is not null) secondsWithVoices++;
        }
        // Voices are sampled once a second, so they may be heard in at most 30 of 180 samples, a
        // sixth of the time.
        Assert.InRange(secondsWithVoices, 0, 30);
    }

    [Theory]
    [InlineData("Serialized_Home", "expect visible Mom")]
    [InlineData("Serialized_Bedroom", "drag Mia to Bed/Pillow, expect Mia on Bed")]
    public void Characters_behind_the_dressing_room_are_silent(string scene, string preparation)
    {
        using var place = new Playroom(scene, Playroom.GameContent);
        place.WaitForRoom();
        // The preparation makes sure that a character is in the room, since an empty place would
        // be silent anyway. Then the script opens the dressing room.
        place.Play($"{preparation}, tap Everybody, wait 0.6, tap Hanger, wait 0.8, tap Dress, wait 2");
        for (var second = 0; second < 120; second++)
        {
            place.Run(1);
            Assert.Null(FindSound("people-"));
        }
    }

    [Fact]
    public void The_owl_of_the_splash_screen_calls_on_when_the_robin_begins()
    {
        // No scene is given, so the game begins with the splash screen.
        using var splash = new Playroom(new GameOptions { ContentFolders = [Playroom.GameContent] });
        splash.RunUntil(static () => FindSound("bird-robin") is not null);
        Assert.NotNull(FindSound("bird-owl"));
    }

    /// <summary>
    /// Returns null if no such sound is playing. IsPlaying is tested first because a silent source
    /// may have no sound whose name could be read.
    /// </summary>
    private static SoundSource? FindSound(string name) =>
        Scenes.All<SoundSource>().Find(source => source.IsPlaying && source.Sound!.Name.StartsWith(name, StringComparison.Ordinal));
}
