/*
 * Plays the place tutorials in a headless game, steered by short scripts and by simulated fingers.
 * Most tests start a game, mark earlier tutorials as finished, load a place and tap a button to
 * begin. DoNextStep then looks at the guides, the spotlight and the placed piece to find out what
 * is being asked for, and does it; DoSteps repeats this until no tutorial runs. CloseScreens
 * leaves whatever is open, and IsPlaceRestored tells whether the tutorial has left anything
 * behind. Finished tutorials have to be saved before the place is loaded, since they decide which
 * button it offers.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Game.App.Cameras;
using Game.App.Navigation;
using Game.App.Screens;
using Game.App.Storing;
using Game.App.Touch;
using Game.Characters;
using Game.Guided;
using Game.Guided.Talking;
using Game.Kitchen.Collections;
using Game.Picker;
using Game.PlaceTutorials;
using Game.PlaceTutorials.Snapping;
using Game.Places;
using Game.Tests.Behaviours;
using Game.Tests.Diy;
using Game.UserScenes;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Snapping;
using static Game.Guided.TutorialManager;

namespace Game.Tests.PlaceTutorials;

/// <summary>
/// Tests the tutorials that are started with buttons at the picnic, at the party and in the player's house.
/// A player can stop at any step, finds everything as before, and can start the tutorial again.
/// </summary>
public sealed class PlaceTutorialTests
{
    /// <summary>
    /// This limit turns an endless tutorial into a failed test. It bounds the steps of one run, the
    /// restarts of a tutorial and the attempts to close screens; the random test allows twice as
    /// many touches.
    /// </summary>
    private const int MaxSteps = 25;
    private const string Picnic = "Serialized_DIY_Picnic_Scene";
    private const string Party = "Serialized_DIY_Birthday_Scene";
    private const string House = "Serialized_DIY_House_EmptyHouse";

    /// <summary>
    /// The index links a button to its tutorial in the lists below: Buttons[3] is "FourthWish", and
    /// PicnicTutorials[3] is Sun. There have to be at least as many names as the longest list has
    /// tutorials, which is eight for the party.
    /// </summary>
    private static readonly string[] Buttons =
    [
        "Wish", "SecondWish", "ThirdWish", "FourthWish", "FifthWish", "SixthWish", "SeventhWish", "EighthWish"
    ];

    /// <summary>
    /// The order matters here and in the next two lists. Tests take the part before an entry as the
    /// tutorials that must be finished first, so PicnicTutorials[..3] prepares for Sun.
    /// </summary>
    private static readonly Tutorials[] PicnicTutorials =
    [
        Tutorials.Ball, Tutorials.Racket, Tutorials.Apple, Tutorials.Sun, Tutorials.Outline
    ];

    private static readonly Tutorials[] PartyTutorials =
    [
        Tutorials.Bunting, Tutorials.Table, Tutorials.Chair, Tutorials.Balloon, Tutorials.Cake, Tutorials.DIYApple, Tutorials.DIYBall,
        Tutorials.DIYOutline
    ];

    private static readonly Tutorials[] HouseTutorials =
    [
        Tutorials.Wallpaper, Tutorials.NewCake, Tutorials.NewBall, Tutorials.NewApple, Tutorials.NewOutline, Tutorials.AppleDIY
    ];

    /// <summary>Tutorials that start without a button on the first visit to the house.</summary>
    private static readonly Tutorials[] HouseIntroductions =
    [
        Tutorials.DiyHouseIntroduction, Tutorials.CharacterPicker, Tutorials.DiyHouseBGTutorial
    ];

    /// <summary>
    /// Each case names the place, the button, the tutorial that it starts and, after that, the
    /// tutorials that must already be finished for this button to be offered.
    /// </summary>
    [Theory]
    [InlineData(Picnic, "Wish", Tutorials.Ball)]
    [InlineData(Picnic, "SecondWish", Tutorials.Racket, Tutorials.Ball)]
    [InlineData(Picnic, "FourthWish", Tutorials.Sun, Tutorials.Ball, Tutorials.Racket, Tutorials.Apple)]
    [InlineData(Picnic, "FifthWish", Tutorials.Outline, Tutorials.Ball, Tutorials.Racket, Tutorials.Apple, Tutorials.Sun)]
    [InlineData(Party, "Wish", Tutorials.Bunting)]
    [InlineData(Party, "SecondWish", Tutorials.Table, Tutorials.Bunting)]
    [InlineData(Party, "FourthWish", Tutorials.Balloon, Tutorials.Bunting, Tutorials.Table, Tutorials.Chair)]
    [InlineData(Party, "FifthWish", Tutorials.Cake, Tutorials.Bunting, Tutorials.Table, Tutorials.Chair, Tutorials.Balloon)]
    [InlineData(
        Party, "SixthWish", Tutorials.DIYApple,
        Tutorials.Bunting, Tutorials.Table, Tutorials.Chair, Tutorials.Balloon, Tutorials.Cake)]
    [InlineData(
        Party, "EighthWish", Tutorials.DIYOutline,
        Tutorials.Bunting, Tutorials.Table, Tutorials.Chair, Tutorials.Balloon, Tutorials.Cake, Tutorials.DIYApple, Tutorials.DIYBall)]
    [InlineData(House, "Wish", Tutorials.Wallpaper)]
    [InlineData(House, "SecondWish", Tutorials.NewCake, Tutorials.Wallpaper)]
    [InlineData(House, "ThirdWish", Tutorials.NewBall, Tutorials.Wallpaper, Tutorials.NewCake)]
    [InlineData(
        House, "SixthWish", Tutorials.AppleDIY,
        Tutorials.Wallpaper, Tutorials.NewCake, Tutorials.NewBall, Tutorials.NewApple, Tutorials.NewOutline)]
    public void A_tutorial_cancelled_at_any_step_restores_the_place_and_can_be_completed_later(
        string place, string button, Tutorials tutorial, params Tutorials[] finished)
    {
        using var game = StartGame(new Vector2(1024, 768));
        PhotoStudio.Show("Camera", "teddy.png");
        // The introductions of the house would start by themselves and get in the way of the
        // button, so they count as finished too.
        FinishTutorials([.. HouseIntroductions, .. finished]);
        game.Play($"scene {place}, wait 0.5");
        // Each round starts the tutorial anew and goes one step further than the round before:
        // first no step, then one, then two. So it is left once at each step until a round gets to
        // the end.
        for (var steps = 0; !TutorialSerializer.HasFinishedTutorial(tutorial); steps++)
        {
            Assert.True(steps < MaxSteps, $"{tutorial} never ends; the spotlight is on {Scenes.First<Spotlight>()?.Target?.Path}");
            Scenes.First<Pan>()!.MoveCameraBy(new Vector2(99, 0)); // the tutorial takes place at the other end
            game.Play($"wait 0.1, tap Interface/{button}, wait 0.5");
            DoSteps(game, steps);
            CloseScreens(game); // leaving may put a piece down, which completes the tutorial
            // The check below expects the button to be still there, which holds only while the
            // tutorial is unfinished.
            if (TutorialSerializer.HasFinishedTutorial(tutorial)) break;
            Assert.True(IsPlaceRestored && Scenes.Named(button) is not null, $"After {steps} steps of {tutorial}: {DescribeState()}");
        }
        CloseScreens(game);
        // After completion the place must be as tidy as after cancelling, but now the button has
        // to be gone.
        Assert.True(IsPlaceRestored && Scenes.Named(button) is null, $"After {tutorial}: {DescribeState()}");
        Assert.Empty(game.Problems);
    }

    /// <summary>
    /// Plays on different screens, with the room scrolled away, and only now and then does what the tutorial asks for. Players who then
    /// touch only what is highlighted have to reach the end, since small children don't find the cross that cancels the tutorial.
    /// </summary>
    [Fact]
    public void A_tutorial_can_be_completed_despite_random_taps() => RandomGames.Play(few: 4, many: 200, static seed =>
    {
        var random = new Random(seed);
        (string, Tutorials[])[] places = [(Picnic, PicnicTutorials), (Party, PartyTutorials), (House, HouseTutorials)];
        // The number picks both the tutorial and its button. For the party and number 2 that is
        // Chair with "ThirdWish", and Bunting and Table are marked as finished.
        var (place, tutorials) = places[random.Next(places.Length)];
        var number = random.Next(tutorials.Length);
        var tutorial = tutorials[number];
        using var game = StartGame(random.Next(2) == 0 ? new Vector2(1280, 720) : new Vector2(1024, 768));
        PhotoStudio.Show("Camera", "teddy.png");
        FinishTutorials([.. HouseIntroductions, .. tutorials[..number]]);
        game.Play($"scene {place}, wait 0.5");
        for (var tries = 0; !TutorialSerializer.HasFinishedTutorial(tutorial); tries++)
        {
            Assert.True(tries < MaxSteps, $"{tutorial} never ends in game {seed}: {DescribeState()}");
            // A distance of 99 either way is meant to reach an end of the room, so the tutorial
            // may begin with its item or spot out of view.
            Scenes.First<Pan>()!.MoveCameraBy(new Vector2(random.Next(2) == 0 ? -99 : 99, 0));
            game.Play($"wait 0.1, tap Interface/{Buttons[number]}, wait 0.5");
            // The player makes 0 to 49 careless touches. About a third follow the highlight,
            // provided that the item and its spot fit on the screen together; the others land
            // anywhere. The phase ends early if the tutorial does.
            for (var taps = random.Next(2 * MaxSteps); taps > 0 && IsTutorialRunning; taps--)
            {
                if (random.Next(3) == 0 && ShowItemAndSpot()) FollowHighlight(game);
                else TouchAnywhere(game, random);
            }
            // From here on the player does only what is highlighted, and 50 touches must be
            // enough. If the item is too far from its spot to show both, the loop stops, and the
            // outer loop closes the screens and starts the tutorial again.
            for (var touches = 0; IsTutorialRunning && ShowItemAndSpot(); touches++)
            {
                Assert.True(touches < 2 * MaxSteps, $"{tutorial} locks the player out in game {seed}: {DescribeState()}");
                FollowHighlight(game);
            }
            CloseScreens(game);
        }
        game.Run(1); // a guide may still talk about the stars
        CloseScreens(game);
        Assert.True(IsPlaceRestored, $"After {tutorial} in game {seed}: {DescribeState()}");
        Assert.Empty(game.Problems);
    });

    /// <summary>
    /// The sun is confirmed directly through the placer as soon as it is there, without waiting for
    /// the guide. The tutorial has to notice this although it hasn't yet asked for it.
    /// </summary>
    [Fact]
    public void A_tutorial_ends_if_the_player_places_the_new_item_before_the_guide_speaks()
    {
        using var game = StartGame();
        PhotoStudio.Show("Camera", "teddy.png");
        FinishTutorials(Tutorials.Ball, Tutorials.Racket, Tutorials.Apple);
        game.Play($"scene {Picnic}, wait 0.5, tap Interface/FourthWish, wait 0.5");
        while (Scenes.Named("Done") is null) DoNextStep(game);
        game.Play("tap Done");
        // The new item comes into the placer some time after the tap, so the game runs until it is
        // there; confirming earlier would find nothing to place.
        game.RunUntil(static () => Scenes.First<StaticObjectPlacer>()!.CurrentObject.Alive() is not null);
        Scenes.First<StaticObjectPlacer>()!.Confirm();
        game.Run(1);
        Assert.True(TutorialSerializer.HasFinishedTutorial(Tutorials.Sun), DescribeState());
    }

    /// <summary>
    /// The racket is taken and the catalogue closed at once, before the guide has asked for it. The
    /// tutorial must skip that request and go on to the racket's spot.
    /// </summary>
    [Fact]
    public void A_tutorial_continues_if_the_player_closes_the_catalogue_before_being_asked()
    {
        using var game = StartGame();
        FinishTutorials(Tutorials.Ball);
        game.Play($"scene {Picnic}, wait 0.5, tap SecondWish, wait 0.5");
        while (Scenes.Named("CellTennisRacket") is null) DoNextStep(game);
        game.Play("wait 0.5, tap CellTennisRacket, tap ThingCatalogue/Panel/Close, wait 2, expect visible RacketSpot");
    }

    [Fact]
    public void A_tutorial_still_asks_for_its_item_if_the_player_takes_furniture_instead()
    {
        using var game = StartGame();
        FinishTutorials(Tutorials.Ball);
        game.Play($"scene {Picnic}, wait 0.5, tap SecondWish, wait 0.5");
        while (Scenes.Named("CellTennisRacket") is null) DoNextStep(game);
        game.Run(0.5);
        // The stool takes the way of a new item by hand: it is copied into the room, given to the
        // placer, and reported to the running tutorial as the result of its step. The catalogue is
        // hidden as it would be after a real choice.
        var stool = Assets.Get<SceneObject>("Stool").Copy(new Vector3(-6, -4, 0));
        Scenes.First<StaticObjectPlacer>()!.ShowIntermediateSceneFor(stool, isNew: true);
        ObjectPicker.ObjectInstance!.Hide();
        Scenes.All<StepByStepTutorial>().Find(static tutorial => tutorial.IsRunning)!.CompleteStepWith(stool);
        game.Play("wait 0.6, tap Placing/Panel/Place, wait 1");
        // After the stool is placed, the tutorial must ask for the racket again, so following the
        // highlights still leads to the end and to a racket in the room.
        DoSteps(game);
        Assert.True(TutorialSerializer.HasFinishedTutorial(Tutorials.Racket) && Scenes.Named("TennisRacket") is not null, DescribeState());
    }

    /// <summary>
    /// The script leaves the path of the tutorial on the tab for pictures and places a picture made
    /// there. Since that isn't the toy asked for, the remaining steps have to lead to a toy after
    /// all.
    /// </summary>
    [Fact]
    public void A_tutorial_still_asks_for_its_toy_if_the_player_makes_a_picture_from_the_photo()
    {
        using var game = StartGame();
        PhotoStudio.Show("Camera", "teddy.png");
        game.Play($"""
            scene {Picnic}, wait 0.5, tap Interface/Wish, wait 0.5, tap Guides/Next, wait 0.5, tap Guides/Pictures/GoOn, wait 0.5
            tap Create, wait 0.8, tap PicturesTab, wait 0.5, tap PicturesPage/TakePhoto, wait 0.8, tap Shutter, wait 0.5, tap Done, wait 1.5
            tap Placing/Panel/Place, wait 0.5
            """);
        DoSteps(game);
        Assert.True(TutorialSerializer.HasFinishedTutorial(Tutorials.Ball), DescribeState());
    }

    /// <summary>
    /// The steps leave the catalogue in a state where the cake's cell is not in view, once by
    /// another category with scrolling and once by another pack. The tutorial has to bring the
    /// catalogue back to its item.
    /// </summary>
    [Theory]
    [InlineData("tap Food, wait 0.5, scroll CellAppleCrate")]
    [InlineData("tap MorePacks, wait 0.3, tap Packs/List/Cards/Garden")]
    public void A_tutorial_shows_its_item_whatever_the_player_has_listed_in_the_catalogue_before(string steps)
    {
        using var game = StartGame();
        FinishTutorials([.. HouseIntroductions, Tutorials.Wallpaper]);
        game.Play($"""
            scene {House}, wait 0.5, tap Things, wait 0.8, {steps}, wait 0.5
            key Escape, wait 0.8, tap SecondWish, wait 0.5
            """);
        DoSteps(game);
        Assert.True(TutorialSerializer.HasFinishedTutorial(Tutorials.NewCake), DescribeState());
    }

    /// <summary>This has to hold on every screen, wherever the player has scrolled to.</summary>
    [Theory]
    [InlineData(1024, 768, 0)]
    [InlineData(1024, 768, 99)]
    [InlineData(1024, 768, -99)]
    [InlineData(1280, 720, 0)]
    public void The_speech_bubble_covers_neither_the_item_being_placed_nor_its_spot(int width, int height, float scrolled)
    {
        using var game = StartGame(new Vector2(width, height));
        PhotoStudio.Show("Camera", "teddy.png");
        FinishTutorials(Tutorials.Ball, Tutorials.Racket, Tutorials.Apple);
        game.Play($"scene {Picnic}, wait 0.5");
        Scenes.First<Pan>()!.MoveCameraBy(new Vector2(scrolled, 0));
        game.Play("wait 0.1, tap Interface/FourthWish, wait 0.5");
        // Goes on just until a piece is in the placer, the moment at which bubble, spot and
        // placing panel are on the screen together. The limit on the steps leaves the failure to
        // the checks below.
        for (var step = 0; step < MaxSteps && Scenes.First<StaticObjectPlacer>()!.CurrentObject.Alive() is null; step++) DoNextStep(game);
        // The spotlight serves twice: it shows that the tutorial has arrived at the sun's spot,
        // and its coordinates are the common ones for comparing the areas.
        var spotlight = Scenes.First<Spotlight>()!;
        var bubble = GetArea(Scenes.Named("Guides")!.Child("FoxSays")!);
        Assert.Equal("SunSpot", spotlight.Target?.Name);
        Assert.False(
            bubble.Overlaps(spotlight.HighlightedArea!.Value) || bubble.Overlaps(GetArea(Scenes.Named("Placing")!.Child("Panel/Frame")!)),
            $"The speech bubble is at {bubble}, the spotlight at {spotlight.HighlightedArea}");

        // Areas of parts are relative to the part itself. Each is taken to the world and from
        // there into the coordinates of the spotlight, in which HighlightedArea is given; without
        // this, overlaps would be meaningless.
        Bounds GetArea(SceneObject part) => Bounds.Around(Frame.Of(part).Area, part.RestToWorld * spotlight.Object.RestFromWorld);
    }

    [Fact]
    public void The_screen_stays_dark_while_a_highlighted_button_opens_the_catalogue()
    {
        using var game = StartGame();
        game.Play($"scene {House}, expect visible Snail, tap Anywhere, wait 0.3, tap Anywhere, wait 0.5, press Things, wait 0.1, release");
        // The button has just been released, and the catalogue is opening. A highlighted area has
        // to exist in each of the next ten frames, since a single frame without one would make the
        // screen flash.
        for (var frame = 0; frame < 10; frame++)
        {
            Assert.NotNull(Scenes.First<Spotlight>()!.HighlightedArea);
            game.RunFrame();
        }
        Assert.Empty(game.Problems);
    }

    [Theory]
    [InlineData(Picnic, Tutorials.Outline, Tutorials.Ball, Tutorials.Apple, Tutorials.Sun)]
    [InlineData(Party, Tutorials.DIYOutline)]
    public void The_closing_dialogue_waits_for_the_banner_of_the_last_tutorial(string place, Tutorials last, params Tutorials[] finished)
    {
        using var game = StartGame();
        FinishTutorials(finished);
        game.Play($"scene {place}, wait 0.5");
        var tutorial = Scenes.Named("Tutorials")!.Child("Inviting")!.Get<TutorialHandler>()!;
        // The manager hears of the end first and queues the banner, then the handler ends its
        // tutorial and has the closing dialogue to start. After half a second the banner must be
        // there and nobody talking; three seconds later it is the other way round.
        Scenes.First<TutorialManager>()!.TutorialEnded(last, CustomEventType.None);
        tutorial.EndTutorial(last, CustomEventType.None);
        game.Run(0.5);
        Assert.True(CollectionItemNameDisplay.lastEnqueuedNameDisplay is not null && !IsTalking);
        game.Run(3);
        Assert.True(CollectionItemNameDisplay.lastEnqueuedNameDisplay is null && IsTalking);
        Assert.Empty(game.Problems);
    }

    /// <summary>
    /// The first visit makes the button appear through the guide's dialogue. After a restart nobody
    /// talks about it again, so the place itself has to show it from what was saved.
    /// </summary>
    [Fact]
    public void The_button_to_the_picnic_is_still_visible_after_a_restart()
    {
        using var game = StartGame();
        FinishTutorials(PartyTutorials);
        game.Play($"scene {Party}, wait 1, tap Guides/Next, wait 0.5, expect visible ToPicnic, tap Home, expect scene Main");
        game.Restart();
        game.Play($"scene {Party}, wait 0.5, tap ToPicnic, expect scene {Picnic}");
        Assert.Empty(game.Problems);
    }

    /// <summary>Without a table below it, the cake's spot is in the air, and the cake would fall onto the grass.</summary>
    [Theory]
    [InlineData(0f, -0.9f, true)]
    [InlineData(-5f, 0f, true)]
    [InlineData(3.6f, -0.4f, true)]
    [InlineData(16f, 0f, false)] // too far to carry the cake
    public void The_cake_lands_on_its_spot_wherever_the_table_was_put(float right, float up, bool isOnTable)
    {
        using var game = StartGame();
        FinishTutorials(Tutorials.Bunting, Tutorials.Table, Tutorials.Chair, Tutorials.Balloon);
        game.Play($"scene {Party}, wait 0.5");
        // The table moves before the tutorial starts, so the spot has to be worked out from where
        // the table is now. At 16 units to the right it is out of reach, and the cake must stand
        // elsewhere.
        Scenes.Named("PartyTable")!.Position += new Vector3(right, up, 0);
        game.Play("tap Interface/FifthWish, wait 0.5");
        DoSteps(game);
        Assert.True(TutorialSerializer.HasFinishedTutorial(Tutorials.Cake), DescribeState());
        var cake = Scenes.Named("Brown Cake")!;
        // Inactive points are searched as well, because the tutorial is over by now and its spot
        // may be switched off.
        var spot = Scenes.All<TutorialSnapPoint>(inactiveToo: true).Find(static spot => spot.Channel == Tutorials.Cake)!;
        Assert.Equal(isOnTable, cake.IsBelow(Scenes.Named("PartyTable")!));
        // Even without the table the cake has to stay within 0.4 units of its spot, so a cake that
        // dropped to the ground below would fail.
        Assert.True(
            Vector2.Distance(cake.Position.Flat(), spot.Object.Position.Flat()) < 0.4f,
            $"The cake is at {cake.Position}, its spot at {spot.Object.Position}");
    }

    /// <summary>
    /// This tutorial has no button. It begins when the player takes out furniture, here a bench
    /// from a pack chosen before, and that pack must still be listed when the catalogue is opened
    /// again.
    /// </summary>
    [Fact]
    public void The_tutorial_about_placing_furniture_keeps_the_pack_that_the_player_has_chosen()
    {
        using var game = StartGame();
        FinishTutorials(HouseIntroductions);
        game.Play($"""
            scene {House}, wait 0.5, tap Things, wait 0.8, tap MorePacks, wait 0.3, tap Packs/List/Cards/Garden, wait 0.5
            tap CellBench, wait 0.5
            """);
        DoSteps(game);
        Assert.True(TutorialSerializer.HasFinishedTutorial(Tutorials.Placement), DescribeState());
        CloseScreens(game);
        game.Play("tap Things, wait 0.8, expect visible CellBench");
    }

    [Fact]
    public void The_cake_of_a_tutorial_is_not_eaten_by_a_character_in_front_of_its_spot()
    {
        using var game = StartGame();
        FinishTutorials(PartyTutorials[..4]);
        game.Play($"scene {Party}, wait 0.5, tap Interface/FifthWish, wait 0.5");
        while (TutorialSnapPoint.SnapPoints.Count == 0) DoNextStep(game);
        var character = Scenes.First<Character>()!.Object;
        // This is the way from the mouth to the spot. Moving the whole character by it, plus 0.5
        // upwards, puts the mouth half a unit above the spot, just where PutOntoSpot lets go of
        // the cake.
        var way = TutorialSnapPoint.SnapPoints[0].Object.Position.Flat() - character.FindBelow<Mouth>()!.Object.Position.Flat();
        character.Position += new Vector3(way + new Vector2(0, 0.5f), 0);
        DoSteps(game);
        Assert.True(TutorialSerializer.HasFinishedTutorial(Tutorials.Cake), DescribeState());
    }

    /// <summary>Taking the stool puts the garland down, and the tutorial mustn't ask the player to hang up a stool.</summary>
    [Fact]
    public void Picking_up_another_item_ends_the_garland_tutorial()
    {
        using var game = StartGame();
        game.Play($"""
            scene {Party}, wait 0.5, tap Wish, wait 0.5, tap Things, wait 0.8, tap Stickers
            wait 0.5, tap CellBunting, wait 0.8, tap Guides/Next, wait 0.5
            """);
        // Makes sure that the tutorial has got to the garland, otherwise taking the stool would
        // prove nothing.
        Assert.Equal("Bunting", Scenes.First<Spotlight>()?.Target?.Name);
        game.Play("tap Stool, wait 0.2");
        // Shortly after the tap the stool is already the current piece, but the spotlight must not
        // have jumped to it, not even for a moment before the tutorial ends.
        Assert.True(
            Scenes.First<StaticObjectPlacer>()!.CurrentObject?.Object.Name == "Stool"
                && Scenes.First<Spotlight>()?.Target?.Name != "Stool");
        game.Play("wait 0.5");
        Assert.False(Scenes.All<StepByStepTutorial>().Exists(static tutorial => tutorial.IsRunning), DescribeState());
        // A stool that kept this component would still behave like a piece belonging to a
        // tutorial.
        Assert.Null(Scenes.Named("Stool")!.Get<TutorialSnappable>());
        CloseScreens(game);
        Assert.True(IsPlaceRestored, DescribeState());
        Assert.Empty(game.Problems);
    }

    /// <summary>
    /// No wish is tapped here. Taking out the garland, by tap or by drag, starts the guidance by
    /// itself, and the tutorial doesn't yet count as finished.
    /// </summary>
    [Theory]
    [InlineData("tap CellBunting")]
    [InlineData("drag CellBunting to 0 0")]
    public void Players_who_take_out_a_garland_by_themselves_are_shown_where_to_hang_it_up(string step)
    {
        using var game = StartGame();
        game.Play($"scene {Party}, wait 0.5, tap Things, wait 0.8, tap RoomTab[2], wait 0.8, tap Stickers, wait 0.5, {step}, wait 0.8");
        Assert.Equal(
            ("LeftSpot", false), (Scenes.First<Spotlight>()?.Target?.Name, TutorialSerializer.HasFinishedTutorial(Tutorials.Bunting)));
        Assert.Empty(game.Problems);
    }

    /// <summary>
    /// The first run hangs up one garland on the left and is then cancelled. The second run must
    /// recognise it, so the left spot no longer appears and only the right one does.
    /// </summary>
    [Fact]
    public void The_garland_tutorial_asks_only_for_the_missing_garland_when_it_starts_again()
    {
        const string Begin = "tap Wish, wait 0.5, tap Things, wait 0.8, tap Stickers, wait 0.5, tap CellBunting, wait 0.8";
        using var game = StartGame();
        game.Play($"""
            scene {Party}, wait 0.5, {Begin}, tap Guides/Next, wait 0.5, drag Bunting[2] to -9 1.1, wait 1.5
            tap Enough, wait 0.3, tap Placing/Panel/Place, wait 0.5, {Begin}, expect gone LeftSpot, expect visible RightSpot
            """);
    }

    /// <summary>
    /// Both garlands hang on their spots, but the player leaves before the guide has finished, once
    /// with the cross and once by a restart. The button must be gone and one star counted in both
    /// cases.
    /// </summary>
    [Theory]
    [InlineData("tap Enough, wait 0.3, tap Placing/Panel/Place")]
    [InlineData($"restart, scene {Party}")]
    public void The_garland_tutorial_gives_its_star_even_if_the_player_stops_after_hanging_up_both_garlands(string end)
    {
        using var game = StartGame();
        game.Play($"""
            scene {Party}, wait 0.5, tap Wish, wait 0.5, tap Things, wait 0.8, tap Stickers, wait 0.5, tap CellBunting, wait 0.8
            tap Guides/Next, wait 0.5, drag Bunting[2] to -9 1.1, wait 1.5, tap Placing/Panel/Duplicate, wait 0.8
            drag Bunting[3] to 0.4 1.4, wait 1.8, {end}, wait 0.5, expect gone Wish
            """);
        Assert.Equal(1, Assets.Get<UnlockedCollectionsItemList>("Collections").TotalStars);
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void The_wallpaper_tutorial_is_completed_if_the_player_closes_the_picker_before_being_asked()
    {
        using var game = StartGame();
        FinishTutorials(HouseIntroductions);
        game.Play($"scene {House}, wait 0.5, tap Interface/Wish, wait 0.5");
        while (Scenes.Named("Floor_Birthday") is null) DoNextStep(game);
        // The floor is chosen and the picker closed within a fraction of a second, ahead of the
        // guide's request. The choice has to count nevertheless.
        game.Play("tap Floor_Birthday, wait 0.2, tap Painting/WallsAndFloors/Panel/Close, wait 2");
        Assert.True(IsPlaceRestored && TutorialSerializer.HasFinishedTutorial(Tutorials.Wallpaper), DescribeState());
    }

    /// <summary>
    /// A tutorial narrows the catalogue to what it asks for. Leaving through the Home button in the
    /// middle of it must lift this limit, or the chairs would be missing in the next place.
    /// </summary>
    [Fact]
    public void The_catalogue_offers_everything_again_after_the_player_has_left_during_a_tutorial()
    {
        using var game = StartGame();
        game.Play($"""
            scene {Party}, wait 0.5, tap Wish, wait 0.5, tap Things, wait 0.8, tap Stickers, wait 0.5, tap CellBunting, wait 0.8
            tap Guides/Next, wait 0.5, tap Home, expect scene Main, scene {Picnic}, wait 0.5, tap Things, wait 0.8, tap Chairs, wait 0.5
            expect visible CellRockingChair
            """);
    }

    [Fact]
    public void A_guest_sent_home_during_the_tutorial_can_be_called_again_or_replaced()
    {
        using var game = StartGame();
        PhotoStudio.Show("Camera", "teddy.png");
        // The slice takes all picnic tutorials but the last, which is the one to be played. The
        // explanation of the stars counts as given, so that it can't interrupt.
        FinishTutorials([.. PicnicTutorials[..^1], Tutorials.Stars]);
        game.Play($"scene {Picnic}, wait 0.5, tap FifthWish, wait 0.5");
        while (TutorialSnapPoint.SnapPoints.Count == 0) DoNextStep(game);
        // At this point the highlighted object is the guest that the tutorial has had the player
        // make, as a spot is waiting for it.
        var guest = Scenes.First<Spotlight>()!.Target!;
        SendHomeOrCall();
        // Without the guest the tutorial goes back to asking for a new one. When the same guest is
        // called again, the last check expects the very same object in the spotlight and not a
        // copy.
        Assert.Equal("Create", Scenes.First<Spotlight>()!.Target?.Name);
        SendHomeOrCall();
        Assert.Same(guest, Scenes.First<Spotlight>()!.Target);

        // One call sends the guest away and the next brings it back, since the spawner switches
        // between the two. The time afterwards lets the tutorial react.
        void SendHomeOrCall()
        {
            Scenes.First<CharacterSpawner>()!.ShowOrHideCharacter(guest.Name, dragOnSpawning: false, shouldPlaySpawnAnimation: false);
            game.Run(1.5);
        }
    }

    [Fact]
    public void A_tutorial_asks_for_another_item_if_a_character_takes_the_first_one_home()
    {
        using var game = StartGame();
        FinishTutorials(Tutorials.Ball);
        game.Play($"scene {Picnic}, wait 0.5, tap SecondWish, wait 0.5");
        while (TutorialSnapPoint.SnapPoints.Count == 0) DoNextStep(game);
        var person = Scenes.First<Character>()!;
        // The racket goes straight into the hold point of a character, who is then removed from
        // the place and takes it along. The tutorial loses its item and has to lead back to the
        // catalogue.
        Scenes.First<Spotlight>()!.Target!.Get<Snappable>()!.SetSnapPoint(person.Object.FindBelow<HoldPoint>(), reParent: false);
        game.Run(1);
        Scenes.First<CharacterSpawner>()!.RemoveFromPlace(person);
        game.Run(1);
        Assert.Equal("Things", Scenes.First<Spotlight>()!.Target?.Name);
        DoSteps(game);
        Assert.True(TutorialSerializer.HasFinishedTutorial(Tutorials.Racket), DescribeState());
    }

    [Fact]
    public void A_tutorial_asks_for_another_toy_if_the_player_deletes_the_first_one_on_a_table()
    {
        using var game = StartGame();
        PhotoStudio.Show("Camera", "teddy.png");
        game.Play($"scene {Picnic}, wait 0.5, tap Interface/Wish, wait 0.5");
        while (TutorialSnapPoint.SnapPoints.Count == 0) DoNextStep(game);
        // The item that the running tutorial remembers is the toy just made. It is let fall from
        // three units above the table, so that it lands there instead of on its spot.
        var toy = Scenes.All<StepByStepTutorial>().Find(static tutorial => tutorial.IsRunning)!.LastItem!;
        toy.Position = Scenes.Named("PicnicTable")!.Position + new Vector3(0, 3, 0);
        toy.Get<Draggable>()!.Fall();
        game.Run(1.5);
        // An item that has come to rest on furniture has a parent. This proves that the toy is
        // deleted while it belongs to the table and not while it lies free.
        Assert.NotNull(toy.Parent);
        toy.Get<DIYObject>()!.Delete();
        game.Run(1);
        DoSteps(game);
        Assert.True(TutorialSerializer.HasFinishedTutorial(Tutorials.Ball), DescribeState());
    }

    /// <summary>Otherwise the hint would cover the other screen.</summary>
    [Theory]
    [InlineData(
        Picnic,
        "tap Interface/Wish, wait 0.5, tap Guides/Next, wait 0.5, tap Guides/Pictures/GoOn, wait 0.5, "
            + "tap Create, wait 0.5, key Escape")]
    [InlineData(
        Party,
        "tap SecondWish, wait 0.5, tap Guides/Next, wait 0.5, tap Things, wait 0.8, tap Tables, wait 0.5, "
            + "tap CellRoundTable, wait 1, tap Guides/Next, wait 0.5, drag RoundTable to 0 -3",
        Tutorials.Bunting)]
    public void A_hint_is_hidden_while_another_screen_covers_its_button(string place, string steps, params Tutorials[] finished)
    {
        // The ring must be there first, vanish while the book is open and come back after it is
        // closed. Without the first check, a hint that never appeared would pass as hidden.
        using var game = StartGame();
        FinishTutorials(finished);
        game.Play($"""
            scene {place}, wait 0.5, {steps}, wait 0.5, expect visible Spotlight/Ring, tap Book, wait 0.5
            expect gone Spotlight/Ring, key Escape, wait 0.5, expect visible Spotlight/Ring
            """);
    }

    /// <summary>
    /// While the cake waits to be carried to its spot, the player arranges a stool instead. The
    /// ring around the cake has to go for that time and return once the stool is placed.
    /// </summary>
    [Fact]
    public void A_new_item_is_not_highlighted_while_the_player_arranges_furniture()
    {
        using var game = StartGame();
        FinishTutorials(PartyTutorials[..4]);
        game.Play($"scene {Party}, wait 0.5, tap FifthWish, wait 0.5");
        while (TutorialSnapPoint.SnapPoints.Count == 0) DoNextStep(game);
        game.Play("""
            expect visible Spotlight/Ring, tap Arrange, wait 0.5, tap Stool, wait 0.5, expect gone Spotlight/Ring
            tap Placing/Panel/Place, wait 0.5, expect visible Spotlight/Ring
            """);
    }

    /// <summary>
    /// The book is opened right after the garland was hung up, while the guide is about to speak.
    /// The book must still react to its own close button, and the tutorial must go on behind it.
    /// </summary>
    [Fact]
    public void A_screen_that_the_player_opens_before_the_guide_speaks_can_still_be_closed()
    {
        using var game = StartGame();
        game.Play($"""
            scene {Party}, wait 0.5, tap Wish, wait 0.5, tap Things, wait 0.8, tap Stickers, wait 0.5, tap CellBunting, wait 0.8
            tap Guides/Next, wait 0.5, drag Bunting[2] to -9 1.1, tap Book, wait 2, tap Collections/Sheet/Panel/Close, wait 0.5
            expect gone Collections/Sheet/Panel, expect visible Spotlight/Ring
            """);
    }

    /// <summary>
    /// Zooming in makes the visible part of the room smaller, so the tutorial has to adjust the
    /// view itself before it shows the spot.
    /// </summary>
    [Fact]
    public void The_spot_for_a_new_toy_is_visible_even_if_the_player_has_zoomed_in_before()
    {
        using var game = StartGame();
        PhotoStudio.Show("Camera", "teddy.png");
        game.Play($"scene {Picnic}, wait 0.5, tap Interface/Zoom, wait 1, tap Interface/Wish, wait 0.5");
        while (TutorialSnapPoint.SnapPoints.Count == 0) DoNextStep(game);
        game.Play("expect visible ToySpot");
    }

    [Fact]
    public void The_spot_for_a_new_toy_is_hidden_while_the_catalogue_is_open()
    {
        using var game = StartGame();
        PhotoStudio.Show("Camera", "teddy.png");
        game.Play($"""
            scene {Picnic}, wait 0.5, tap Interface/Wish, wait 0.5, tap Guides/Next, wait 0.5, tap Guides/Pictures/GoOn
            wait 0.5, tap Create, wait 0.8, tap ThingsPage/TakePhoto, wait 0.8, tap Shutter, wait 0.5
            """);
        // The two moments lie on either side of the closing of the catalogue: after half a second
        // it is still open and hides the spot, and 1.5 seconds later it is gone and the spot
        // visible.
        game.Play("""
            tap Done, wait 0.5, expect visible ThingCatalogue/Panel, expect gone ToySpot
            wait 1.5, expect gone ThingCatalogue/Panel, expect visible ToySpot
            """);
    }

    /// <summary>
    /// The table is taken back while it is still being placed, either by a reset or by deleting it
    /// after a drag. Neither may count as completion, so the button has to remain.
    /// </summary>
    [Theory]
    [InlineData("tap Placing/Panel/Reset")]
    [InlineData("drag RoundTable to 0 -3, wait 0.5, tap Placing/Panel/Delete")]
    public void Removing_the_table_again_leaves_the_table_tutorial_unfinished(string steps)
    {
        using var game = StartGame();
        TutorialSerializer.SaveTutorialCompleted(Tutorials.Bunting);
        game.Play($"""
            scene {Party}, wait 0.5, tap SecondWish, wait 0.5, tap Guides/Next, wait 0.5, tap Things, wait 0.8
            tap Tables, wait 0.5, tap CellRoundTable, wait 1, tap Guides/Next, wait 0.5, {steps}, wait 0.5
            """);
        CloseScreens(game);
        Assert.True(IsPlaceRestored && Scenes.Named("SecondWish") is not null, DescribeState());
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void A_spot_on_the_ground_moves_onto_a_table_that_the_player_has_put_there()
    {
        using var game = StartGame();
        FinishTutorials([.. HouseIntroductions, Tutorials.Wallpaper]);
        game.Play($"scene {House}, wait 0.5");
        // The table is put there before the tutorial begins, at the place where the cake's spot
        // would otherwise be on the ground. The spot must then be on top of it.
        var table = Assets.Get<SceneObject>("RoundTable").Copy(new Vector3(-2.6f, -4.9f, -1));
        game.Play("wait 0.1, tap Interface/SecondWish, wait 0.5");
        DoSteps(game);
        Assert.True(TutorialSerializer.HasFinishedTutorial(Tutorials.NewCake), DescribeState());
        // Being below the table in the tree of objects shows that the cake really stands on it and
        // not just in front of it.
        Assert.True(Scenes.Named("Chocolate Cake")!.IsBelow(table), $"The cake is at {Scenes.Named("Chocolate Cake")!.Position}");
    }

    /// <summary>The tutorial starts by itself, not with a button.</summary>
    [Theory]
    [InlineData("tap CellCup")]
    [InlineData("drag CellCup to -3 -3")]
    public void A_tutorial_can_ask_for_any_item_in_the_catalogue(string steps)
    {
        // This game doesn't use StartGame, because it needs a content folder of its own with the
        // cupboard scene besides the usual content, and starts in that scene directly.
        using var game = new HeadlessGame(
            new DollsHouse(),
            new GameOptions { Scene = "Serialized_DIY_Cupboard", ContentFolders = [Playroom.GetPath("cupboard"), Playroom.GameContent] });
        game.Play($"wait 0.5, tap Things, wait 0.7, tap Spotlight/Ring, wait 0.5, {steps}, wait 0.5");
        Assert.True(TutorialSerializer.HasFinishedTutorial(Tutorials.Sandwiches), DescribeState());
        Assert.Empty(game.Problems);
    }

    /// <summary>The file from the album may not be a picture, or the player may go back without one.</summary>
    [Theory]
    [InlineData("Once upon a time")]
    [InlineData(null)]
    public void The_photo_tutorial_stays_unfinished_if_no_valid_picture_is_chosen(string? fileContent)
    {
        using var game = StartGame();
        PhotoStudio.Show("Pictures", "teddy.png");
        // In the first case the file has the name of a picture but contains plain text. With null
        // the picture stays valid, and Escape leaves without choosing it.
        if (fileContent is not null) File.WriteAllText(Path.Combine(game.DataFolder, "Devices", "Pictures", "teddy.png"), fileContent);
        game.Play($"""
            scene {Picnic}, wait 0.5, tap Interface/Wish, wait 0.5, tap Guides/Next, wait 0.5, tap Guides/Pictures/GoOn
            wait 0.5, tap Create, wait 0.5, tap ThingsPage/ChoosePicture, wait 0.8, key Escape, wait 0.5
            """);
        // Without a toy there is nothing left to ask for, so the tutorial has to end by itself.
        // The button must stay, so that the player can try again.
        Assert.False(Scenes.All<StepByStepTutorial>().Exists(static tutorial => tutorial.IsRunning));
        CloseScreens(game);
        Assert.True(IsPlaceRestored && Scenes.Named("Wish") is not null, DescribeState());
    }

    /// <summary>
    /// The flag tells the two reasons apart: with true there is a camera that may not be used, with
    /// false there is none. In both cases the picture exists only in the album, and the tutorial
    /// must still reach its end.
    /// </summary>
    [Theory]
    [InlineData("Wish", Tutorials.Ball, true)]
    [InlineData("Wish", Tutorials.Ball, false)]
    [InlineData("ThirdWish", Tutorials.Apple, false, Tutorials.Ball, Tutorials.Racket)]
    public void Tutorials_use_the_photo_album_if_the_camera_is_missing_or_not_allowed(
        string button, Tutorials tutorial, bool hasCamera, params Tutorials[] finished)
    {
        using var game = StartGame();
        PhotoStudio.Show("Pictures", "teddy.png");
        // A file in place of this folder means that the game may not use the camera.
        if (hasCamera) File.WriteAllText(Path.Combine(game.DataFolder, "Devices", "Camera"), "");
        FinishTutorials(finished);
        game.Play($"scene {Picnic}, wait 0.5, tap Interface/{button}, wait 0.5");
        DoSteps(game);
        Assert.True(TutorialSerializer.HasFinishedTutorial(tutorial), DescribeState());
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void Tutorials_give_stars_even_if_finished_earlier_and_the_guide_explains_them_once()
    {
        using var game = StartGame();
        game.Play($"scene {Picnic}, wait 0.5");
        // The tutorial is marked as finished without telling the manager, so no star is counted at
        // this moment. Leaving the place and coming back has to make up for it.
        TutorialSerializer.SaveTutorialCompleted(Tutorials.Ball);
        game.Play($"scene Serialized_Home, scene {Picnic}, wait 0.5");
        var stars = Assets.Get<UnlockedCollectionsItemList>("Collections");
        // The earlier tutorial brings two stars but no explanation. Racket then adds one and makes
        // the guide talk, and Sun adds two without further talk, so the totals run 2, 3, 5.
        Assert.Equal((2, false), (stars.TotalStars, IsTalking));

        Scenes.First<TutorialManager>()!.TutorialEnded(Tutorials.Racket, CustomEventType.None);
        game.Run(3); // after the banner
        Assert.Equal((3, true), (stars.TotalStars, IsTalking));
        game.Play("tap Guides/Next, wait 0.5");
        Scenes.First<TutorialManager>()!.TutorialEnded(Tutorials.Sun, CustomEventType.None);
        game.Run(3);
        Assert.Equal((5, false), (stars.TotalStars, IsTalking));
        Assert.Empty(game.Problems);
    }

    /// <summary>
    /// The book is opened while the banner is still shown and stays open for four seconds, longer
    /// than the guide would otherwise wait. The explanation may begin only when Escape has closed
    /// it.
    /// </summary>
    [Fact]
    public void The_guide_explains_the_stars_only_after_the_player_has_closed_the_book()
    {
        using var game = StartGame();
        game.Play($"scene {Picnic}, wait 0.5");
        Scenes.First<TutorialManager>()!.TutorialEnded(Tutorials.Racket, CustomEventType.None);
        game.Play("wait 0.5, tap Book, wait 4");
        Assert.False(IsTalking);
        game.Play("key Escape, wait 0.5");
        Assert.True(IsTalking);
    }

    /// <summary>In the first place after a start, the book that knows all stars is still being loaded.</summary>
    [Theory]
    [InlineData("wait 0.5")]
    [InlineData("scene Main, wait 0.5")]
    public void Stars_for_earlier_tutorials_are_counted_in_the_first_place_after_a_start(string steps)
    {
        // One case goes to the picnic directly and the other by way of the main scene. The count
        // must not depend on which of them it is.
        using var game = StartGame();
        FinishTutorials(PicnicTutorials);
        game.Play($"{steps}, scene {Picnic}, wait 0.5");
        // The five picnic tutorials are worth 10 stars together. The label in the interface is
        // checked as well, because it could have been filled before the stars were added.
        Assert.Equal(10, Assets.Get<UnlockedCollectionsItemList>("Collections").TotalStars);
        Assert.Equal("10", Scenes.Named("Interface")!.Child("Stars/Number")!.Get<Label>()!.Text);
        Assert.Empty(game.Problems);
    }

    [Theory]
    [InlineData("tap Guides/Next")]
    [InlineData("tap Enough")]
    public void Items_that_gave_stars_are_drawn_in_front_while_the_guide_explains_the_stars(string end)
    {
        using var game = StartGame();
        game.Play($"scene {Party}, wait 0.5");
        // The orders are noted before the guide starts, so that the end of the dialogue, whether
        // reached by Next or by the cross, can be compared with them.
        var before = GetDrawingOrders();
        Scenes.First<TutorialManager>()!.TriggerTutorial(nameof(Tutorials.Stars));
        game.Play("wait 0.5, tap Guides/Next, wait 1");
        Assert.All(GetDrawingOrders(), static place => Assert.Equal(SortingLayers.Front, place?.Layer));
        game.Play($"{end}, wait 0.5");
        Assert.Equal(before, GetDrawingOrders());
        Assert.Empty(game.Problems);

        // Objects without a sorting group yield null. A group that was added for the dialogue and
        // then left behind would therefore show up as a difference.
        static (string Layer, int Order)?[] GetDrawingOrders() =>
        [
            .. new[] { "PartyTable", "Plate", "BirthdayCake", "Bunting" }.Select(static name =>
                Scenes.Named(name)!.Get<SortingGroup>() is { } group ? (group.Layer, group.Order) : ((string, int)?)null)
        ];
    }

    /// <summary>
    /// The event happens while the banner is still to be seen. If it is the awaited one, the
    /// dialogue begins within 0.3 seconds; with None the guide must still be silent then.
    /// </summary>
    [Theory]
    [InlineData(CustomEventType.ObjectHeld, true)]
    [InlineData(CustomEventType.None, false)]
    public void The_awaited_event_starts_the_next_dialogue_at_once(CustomEventType awaited, bool isAtOnce)
    {
        using var game = StartGame();
        game.Play($"scene {Picnic}, wait 0.5");
        // The event is announced before the tutorial ends, so that it can be recognised when the
        // character takes the cup into its hand.
        CustomEventDispatcher.SetEventData(new CustomEventData { eventType = CustomEventType.ObjectHeld });
        Scenes.First<TutorialManager>()!.TutorialEnded(Tutorials.Racket, awaited);
        Scenes.First<Character>()!
            .HoldObject(Assets.Get<SceneObject>("Cup").Copy(default).Get<Snappable>()!, HoldPoint.Hand.Left, shouldPlayAnimation: false);
        game.Run(0.3);
        Assert.Equal(isAtOnce, IsTalking);
    }

    /// <summary>
    /// Each test gets a new game and has to dispose of it, hence the using at each call. Without a
    /// size the options receive null.
    /// </summary>
    private static HeadlessGame StartGame(Vector2? size = null) =>
        new(new DollsHouse(), new GameOptions { ContentFolders = [Playroom.GameContent], Size = size });

    /// <summary>
    /// Writes directly to the saved progress, with no banner and no dialogue. It is called after
    /// the game has started and before the place is loaded, as the place reads the progress when it
    /// opens.
    /// </summary>
    private static void FinishTutorials(params Tutorials[] tutorials)
    {
        foreach (var tutorial in tutorials) TutorialSerializer.SaveTutorialCompleted(tutorial);
    }

    /// <summary>Does what the tutorial highlights, or closes the screen that the player has opened in front of it.</summary>
    private static void FollowHighlight(HeadlessGame game)
    {
        var screen = IDialog.FindTopmost();
        // Another screen may cover what the tutorial wants. The next step can be done if someone
        // is talking, something is highlighted, no screen is open, the tutorial's own screen is on
        // top, or a piece is being placed with its "Pull" hint. Otherwise Escape closes the
        // topmost screen first.
        var isVisible = IsTalking || Scenes.First<Spotlight>() is { HighlightedArea: not null } || screen is null or TutorialUIManager
            || (screen is StaticObjectPlacer && Scenes.Named("Pull") is not null);
        if (isVisible) DoNextStep(game);
        else game.Play("key Escape, wait 0.5");
    }

    /// <summary>Presses a button, or taps or drags anywhere, except near the upper edge, whose buttons lead away.</summary>
    private static void TouchAnywhere(HeadlessGame game, Random random)
    {
        // Three controls are left out, since they would cancel the tutorial, leave the place or
        // change the zoom.
        var buttons = TouchTargets.FindControls().FindAll(static control => control.Name is not ("Enough" or "Home" or "Zoom"));
        if (random.Next(3) == 0 && buttons.Count > 0)
        {
            // One touch in three goes to the middle of a control, because points chosen blindly
            // would seldom hit one. If there is none, the touch goes to a random point instead.
            TouchTargets.Tap(game, Camera.Main!.WorldToScreen(TouchTargets.GetMiddle(buttons[random.Next(buttons.Count)].Object)));
            game.Run(0.3 + random.NextDouble());
            return;
        }
        game.Press(Anywhere());
        game.RunFrame();
        // One in three of these touches becomes a drag to a second random point; the others are
        // lifted after one frame and count as taps.
        if (random.Next(3) == 0)
        {
            game.MoveTo(Anywhere());
            game.Run(0.3);
        }
        game.Release();
        game.Run(0.3 + random.NextDouble());

        Vector2 Anywhere() => new Vector2(random.NextSingle(), 0.8f * random.NextSingle()) * Screen.Size;
    }

    /// <summary>
    /// Scrolls to the tutorial's item and its spot, and returns whether both are visible together.
    /// The random touches may have taken the item too far away.
    /// </summary>
    private static bool ShowItemAndSpot()
    {
        // Without an item there is nothing to bring into view, and the caller can follow the
        // highlight.
        if (FindItem() is not { } item) return true;
        var from = item.Position.X;
        // If no spot is marked yet, the item's own position stands for it, so that the distance is
        // zero and just the item has to be visible.
        var to = TutorialSnapPoint.SnapPoints.Count > 0 ? TutorialSnapPoint.SnapPoints[0].Object.Position.X : from;
        var camera = Camera.Main!;
        // Moves the camera only if one of the two is outside the view, and then to the middle
        // between them. With the item at 2, the spot at 10 and the camera at 0, it moves by 6.
        if (MathF.Min(from, to) < camera.View.Min.X || MathF.Max(from, to) > camera.View.Max.X)
            Scenes.First<Pan>()!.MoveCameraBy(new Vector2((from + to) / 2 - camera.Object.Position.X, 0));
        // One unit of the width is kept as a margin. In a view 20 units wide, a distance of 18 is
        // accepted and one of 19 is not.
        return MathF.Abs(from - to) < camera.View.Size.X - 1;
    }

    /// <summary>Returns the item that is highlighted, or else the one that belongs on the highlighted spot.</summary>
    private static SceneObject? FindItem() =>
        Scenes.First<Spotlight>()?.Target is { Frame: null } target && target.Get<TutorialSnapPoint>() is null
            ? target
            : Scenes.All<StepByStepTutorial>().Find(static tutorial => tutorial.IsRunning)?.LastItem
                ?? Scenes.First<StaticObjectPlacer>()?.CurrentObject.Alive()?.Object;

    private static bool IsAnythingOpen => Scenes.All<IDialog>().Exists(static dialog => dialog.IsOpen);

    private static bool IsTutorialRunning => Scenes.All<StepByStepTutorial>().Exists(static tutorial => tutorial.IsRunning);

    private static bool IsTalking => Scenes.First<DialogueManager>() is { IsTalking: true };

    /// <summary>
    /// Checks what a tutorial may leave behind: locked inputs or scrolling, a claim on the
    /// attention queue, a guide still talking, a spotlight with a target, a hidden camera button or
    /// marked spots. Each of these would hinder the player or the next tutorial.
    /// </summary>
    private static bool IsPlaceRestored =>
        InputHandler.Instance is { EnableInputs: true } && !InputHandler.Holds.Any && !Pan.Holds.Any && !AttentionQueue.IsTaken
        && !IsTalking && Scenes.First<Spotlight>()?.Target is null
        && Scenes.Named("Create") is not null && TutorialSnapPoint.SnapPoints.Count == 0;

    /// <summary>
    /// Lists the values that IsPlaceRestored depends on, so that a failure message shows which of
    /// them is wrong.
    /// </summary>
    private static string DescribeState() => $"""
        inputs {InputHandler.Instance?.EnableInputs}, holds {InputHandler.Holds.Any} {Pan.Holds.Any}, attention {AttentionQueue.IsTaken}
        talk {IsTalking}, spotlight on {Scenes.First<Spotlight>()?.Target?.Path}, camera button {Scenes.Named("Create") is not null}
        spots {TutorialSnapPoint.SnapPoints.Count}
        """;

    /// <summary>Does the next step of the running tutorial. Returns false if no tutorial is running.</summary>
    private static bool DoNextStep(HeadlessGame game)
    {
        if (!Scenes.All<StepByStepTutorial>().Exists(static tutorial => tutorial.IsRunning)) return false;
        // The guides' buttons are handled by name below. A spotlight on one of them would mean
        // that the tutorial highlights the wrong thing.
        Assert.False(
            Scenes.First<Spotlight>()?.Target?.IsBelow(Scenes.Named("Guides")!) == true, "The spotlight is on a button of the guides");
        // The order of the cases matters. The guide's pictures and words come first, because they
        // have to be dismissed before anything else. A target without a frame is an object in the
        // room and gets dragged, any other highlighted area gets tapped, and a piece in the placer
        // is moved last of all.
        if (Scenes.Named("Guides")?.Child("Pictures") is { IsActive: true }) game.Play("tap Guides/Pictures/GoOn");
        else if (IsTalking && Scenes.Named("Guides")?.Child("Next") is { IsActive: true }) game.Play("tap Guides/Next");
        else if (Scenes.First<Spotlight>()?.Target is { Frame: null }) PutOntoSpot(game);
        else if (Scenes.First<Spotlight>() is { HighlightedArea: not null }) game.Play("tap Spotlight/Ring");
        else if (Scenes.First<StaticObjectPlacer>()?.CurrentObject.Alive() is { } piece) PlacePiece(game, piece.Object.Position.Flat());
        // Gives animations and the guide time before the state is read again. If no case applied,
        // this waiting is the whole step, and it still counts as one.
        game.Run(1.2);
        return true;
    }

    /// <summary>Does what a tutorial asks for, until it ends or that many steps are done.</summary>
    private static void DoSteps(HeadlessGame game, int steps = MaxSteps)
    {
        // Reaching the limit is no failure here, so a caller has to check afterwards whether the
        // tutorial is finished. With 0 steps nothing is done, which the test of cancelling uses to
        // leave right after the start.
        for (var step = 0; step < steps; step++)
            if (!DoNextStep(game)) return;
    }

    /// <summary>
    /// Needs an item that has a box and at least one marked spot. DoNextStep calls it only when the
    /// spotlight is on an object in the room.
    /// </summary>
    private static void PutOntoSpot(HeadlessGame game)
    {
        // The finger takes the item at the middle of its box and lets go half a unit above the
        // spot, from where it can settle.
        Carry(
            game, FindItem()!.Get<Engine.Physics.Box>()!.Bounds.Center,
            TutorialSnapPoint.SnapPoints[0].Object.Position.Flat() + new Vector2(0, 0.5f));
        game.Run(1);
    }

    /// <summary>Drags a piece to its marked spot, or just aside if there is none.</summary>
    private static void PlacePiece(HeadlessGame game, Vector2 piece)
    {
        // Aside means towards the middle of the screen, so that the target stays in view: a piece
        // to the right of the camera goes two units left, any other two units right, both half a
        // unit up.
        var aside = new Vector2(piece.X > Camera.Main!.Object.Position.X ? -2 : 2, 0.5f);
        // Takes hold slightly above the position of the piece, by 0.2 units.
        Carry(
            game, piece + new Vector2(0, 0.2f),
            TutorialSnapPoint.SnapPoints.Count > 0 ? TutorialSnapPoint.SnapPoints[0].Object.Position.Flat() : piece + aside);
    }

    private static void Carry(HeadlessGame game, Vector2 from, Vector2 to)
    {
        // A finger can't reach a point outside the view. Failing here with the coordinates is
        // clearer than a drag that silently misses and a tutorial that never ends.
        Assert.True(
            Camera.Main!.View.Contains(from) && Camera.Main.View.Contains(to), $"From {from} to {to}: the view is {Camera.Main.View}");
        game.Press(Camera.Main.WorldToScreen(from));
        game.Run(0.2);
        // The stop halfway makes this a drag with several positions instead of one jump, and the
        // pauses let the game process each of them. The whole way takes 0.6 seconds.
        game.MoveTo(Camera.Main.WorldToScreen((from + to) / 2));
        game.Run(0.2);
        game.MoveTo(Camera.Main.WorldToScreen(to));
        game.Run(0.2);
        game.Release();
    }

    /// <summary>
    /// Leaves the dialogs one after another with Escape and waits until nothing claims the player's
    /// attention. Closing a screen may also complete or cancel a tutorial, so callers look at its
    /// state afterwards.
    /// </summary>
    private static void CloseScreens(HeadlessGame game)
    {
        game.Run(0.5);
        // Both conditions are read anew in each round, as closing one screen may open the next. A
        // loading screen ends the loop, since another scene is coming then, and 25 rounds are the
        // limit if something refuses to close.
        for (var attempts = MaxSteps; attempts > 0 && !LoadingScreen.IsAnyShown && (IsAnythingOpen || AttentionQueue.IsTaken); attempts--)
            game.Play(IsAnythingOpen ? "key Escape, wait 0.5" : "wait 0.5"); // a present has to be shown before the next screen opens
        game.Run(0.5);
    }
}
