/*
 * Puts templates from the game's content into a Playroom, lets game time pass with Run or touches
 * with Play, Drag and Fling, and compares the outcome with fixed values. xUnit creates a new
 * instance of the class for each test case and disposes it afterwards, so room never carries
 * objects from one case to the next. Checks that directly follow a call, with no frame run in
 * between, also demand that the call takes effect at once. Tests with chance in them draw often
 * enough to make a wrong verdict very unlikely. SetRemaining and GetHeights at the end serve the
 * countdown and shelf tests.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Cameras;
using Game.Behaviours.Furniture;
using Game.Behaviours.Looks;
using Game.Behaviours.Movement;
using Game.Behaviours.Reactions;
using Game.Behaviours.Supplies;
using Game.Characters;
using Game.Kitchen.Supplies;
using Game.Tests.App;
using Game.WorldModel;

namespace Game.Tests.Behaviours;

/// <summary>Tests components that move by themselves, count, change their looks or choose at random.</summary>
public sealed class AutomaticBehaviourTests : IDisposable
{
    private readonly Playroom room = new();

    public void Dispose() => room.Dispose();

    [Fact]
    public void Shelves_go_round_one_step_at_a_time()
    {
        // A shelf is back in its place after three steps, so nine steps are three full rounds. The
        // cup's shelf is below the floor after steps 1, 4 and 7.
        var lift = room.Put("Lift", 0, -2);
        var shelves = lift.AllBelow<MovableShelf>();
        var cup = room.Put("Cup", 0, 0);
        Assert.Equal("Upper", cup.Parent?.Name);
        var start = GetHeights(shelves);
        for (var step = 1; step <= 9; step++)
        {
            // The scale grows from 1.4 to 4.6, so a shelf covers a longer way in each frame. The
            // heights must still match exactly, which fails if a shelf overshoots its goal and the
            // surplus adds up over the steps.
            Time.Scale = 1 + step * 0.4f; // each frame covers more time
            lift.Get<MovableShelves>()!.MoveUp();
            room.Run(0.1);
            lift.Get<MovableShelves>()!.MoveDown(); // ignored while the shelves move
            room.Run(1);
            // One ring per step shows that a finished move rings once and that the ignored
            // MoveDown rings nothing.
            Assert.Equal(step, lift.Get<Bell>()!.Rings);
            Assert.Equal(start, GetHeights(shelves));
            Assert.Equal(step % 3 != 1, cup.Get<Draggable>()!.CanBePickedUp); // not while its shelf is below the floor
        }
        Assert.Equal("Upper", cup.Parent?.Name);
    }

    [Fact]
    public void Enlarged_and_turned_shelves_move_by_one_shelf()
    {
        var lift = room.Put("Lift", 0, -2);
        // Heights are compared in world coordinates. A step that left out the scale of 1.5 or the
        // angle of 20 degrees would end at other heights than those at the start.
        lift.LocalScale *= 1.5f;
        lift.Angle = 20;
        var shelves = lift.AllBelow<MovableShelf>();
        var start = GetHeights(shelves);
        lift.Get<MovableShelves>()!.MoveUp();
        room.Run(2);
        Assert.Equal(start, GetHeights(shelves));
    }

    [Fact]
    public void An_item_landing_on_a_shelf_that_starts_to_move_does_not_hang_in_the_air()
    {
        var lift = room.Put("Lift", 0, -2).Get<MovableShelves>()!;
        // Ten drops, each running one frame longer than the last before the shelves start, so that
        // the start falls shortly before, at and after the moment of landing.
        for (var frames = 25; frames < 35; frames++)
        {
            var cup = room.Put("Cup", 5, -3).Get<Draggable>()!;
            room.Drag(cup, new Vector2(0, 0.9f));
            // The cast keeps the fraction: dividing by an integer frame rate above 34 would
            // otherwise give zero seconds.
            room.Run(frames / (double)Time.FrameRate);
            lift.MoveDown();
            room.Run(3);
            Assert.True(cup.IsInSurface(cup.LandedSurface), $"after {frames} frames");
            // The cup is removed so that the next one falls onto the same free place.
            cup.Object.Destroy();
        }
    }

    [Theory]
    [InlineData("carried")]
    [InlineData("flung")]
    public void Items_on_moving_shelves_are_clipped_to_the_window_until_taken_out(string how)
    {
        var lift = room.Put("Lift", 0, -2).Get<MovableShelves>()!;
        var cup = room.Put("Cup", 0, -1);
        var sprite = cup.FindBelow<Sprite>()!;
        Assert.Equal(MaskInteraction.None, sprite.Masks);
        // No frame is run before the next check, so the clipping must be on before the shelves
        // first move; otherwise the cup could show outside the window for a frame.
        lift.MoveUp();
        Assert.Equal(MaskInteraction.Inside, sprite.Masks);
        room.Run(1);
        if (how == "carried") room.Drag(cup, new Vector2(6, -3));
        else room.Fling(cup, new Vector2(6, -3));
        // Clipping must end with the drag itself. A cup that stayed clipped would be invisible
        // outside the window.
        Assert.Equal(MaskInteraction.None, sprite.Masks);
    }

    [Fact]
    public void The_bus_keeps_driving_back_and_forth()
    {
        var bus = room.Put("Road", 0, 0).FindBelow<MoveWaitLoop>()!;
        var starts = 0;
        var ends = 0;
        // The handlers are added after the first trip has begun, so its start isn't counted. Trips
        // end at about 2, 4 and 6 seconds and the next one starts each time, which makes three of
        // both within 6.2 seconds.
        bus.OnStartEvent += () => starts++;
        bus.OnEndEvent += () => ends++;
        room.Run(6.2); // a trip takes two seconds; the first one began while the bus was put there
        Assert.Equal((3, 3), (starts, ends));
        Assert.InRange(bus.Object.Position.X, -2, 2);
    }

    [Fact]
    public void A_moving_object_changes_to_a_new_target_and_can_be_stopped()
    {
        var sledge = room.Put("Sledge", 0, 0);
        var movement = sledge.Get<MoveToPosition>()!;
        movement.MoveTo(new Vector3(8, 0, 0));
        room.Run(1);
        // The new target is set while the sledge is still on its way to the first one. It must
        // replace that target, not wait behind it, and the sledge must end exactly on it.
        movement.MoveTo(new Vector3(2, 3, 0));
        room.Run(1.6);
        Assert.Equal(new Vector3(2, 3, 0), sledge.Position);
        movement.MoveTo(new Vector3(0, 0, 0));
        room.Run(0.5);
        movement.Stop();
        // The place is noted after Stop instead of being given as a number, because only standing
        // still matters here, not how far the sledge got in half a second.
        var before = sledge.Position;
        room.Run(1);
        Assert.Equal(before, sledge.Position);
    }

    [Fact]
    public void An_item_on_a_ferry_moves_with_the_ferry()
    {
        var ferry = room.Put("Ferry", 0, -1);
        var cup = room.Put("Cup", 0, 1);
        Assert.Equal("Deck", cup.Parent?.Name);
        var before = cup.Position;
        ferry.Get<MoveToPosition>()!.MoveTo(new Vector3(3, 0, 0));
        room.Run(3);
        // The ferry goes from (0, -1) to (3, 0), a shift of (3, 1). The cup is a child of the deck
        // and must make the same shift.
        Assert.Equal(before + new Vector3(3, 1, 0), cup.Position);
    }

    [Fact]
    public void A_spawner_drops_new_items_and_can_destroy_only_the_last_one()
    {
        var hen = room.Put("Hen", 0, 0);
        var spawner = hen.Get<ObjectSpawner>()!;
        var template = Assets.Get<SceneObject>("Cup");
        spawner.SpawnObject(template);
        // The first cup appears at the spawner's initial place and the second at the nest, so they
        // end at X = 0 and X = 3.
        spawner.SetSpawnPosition(hen.Child("Nest")!);
        spawner.SpawnObject(template);
        room.Run(1.5);
        Assert.Equal([0, 3], FindCups());
        spawner.DestroyLastSpawnedObject();
        // Only one cup is remembered as the last. The second call finds it already used up and
        // must leave the first cup alone.
        spawner.DestroyLastSpawnedObject();
        room.Run(0.1);
        Assert.Equal([0], FindCups());

        // Sorted by X, so the result doesn't depend on the order in which the scene lists its
        // objects. Cups that can't be picked up are left out.
        static float[] FindCups() =>
        [
            .. Scenes.All<Draggable>().Where(static cup => cup.CanBePickedUp).Select(static cup => cup.Object.Position.X).Order()
        ];
    }

    [Fact]
    public void An_object_copies_the_scale_of_its_target_and_can_hide_the_target()
    {
        var echo = room.Put("Echo", 0, 0);
        room.Run(0.1);
        Assert.Equal(new Vector3(2, 3, 1), echo.LocalScale);
        // The target must be inactive as soon as this call returns, as no frame follows before the
        // check.
        echo.Get<Activate>()!.assss();
        Assert.False(echo.Child("Call")!.Active);
    }

    [Theory]
    [InlineData("Even", "Apple Cup")]
    [InlineData("Uneven", "Apple Cup Phone")]
    [InlineData("Lopsided", "Apple")] // the highest number is never drawn, and only that one would select the cup
    [InlineData("Single", "Apple")]
    public void Random_items_are_drawn_by_their_weight(string template, string expected)
    {
        var picker = room.Put(template, 0, 0).Get<RandomItemPicker>()!;
        // With 200 draws, an item with a fair share of the weight is practically certain to turn
        // up. Distinct and Order reduce the draws to the set of names, so the shares themselves
        // aren't checked.
        var drawn = Enumerable.Range(0, 200).Select(_ => picker.PickRandomItem().name).Distinct().Order();
        Assert.Equal(expected, string.Join(' ', drawn));
    }

    [Fact]
    public void A_surprise_machine_fills_up_to_its_limit_and_never_runs_out()
    {
        var machine = room.Put("ChewingGum", 0, -3);
        var counter = machine.FindBelow<Counter>()!;
        machine.Get<RandomItemPicker>()!.StartTimer();
        room.Run(5);
        // Even five seconds after StartTimer the counter stands still; it is the first tap that
        // sets it going.
        Assert.False(counter.isActive);
        room.Play("tap ChewingGum, wait 0.1");
        Assert.True(counter.isActive);
        room.Play("wait 1.5, expect Apple at 1.5 -2");
        for (var touch = 0; touch < 4; touch++) room.Play("tap ChewingGum, wait 0.1");
        Assert.Equal(5, Scenes.All<Generated>().Count); // one more item has been made meanwhile
        // Each of the six taps comes after a pause of 1.1 seconds and yields one item: 5 + 6 = 11.
        for (var touch = 0; touch < 6; touch++) room.Play("wait 1.1, tap ChewingGum"); // the machine never runs out
        Assert.Equal(11, Scenes.All<Generated>().Count);
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void Countdowns_wait_until_the_place_is_ready()
    {
        // As long as this list hasn't been initialized, the picker holds its start back.
        // Initialize then starts it within the call, without a frame.
        var list = new SceneObject("List").Add<RandomItemPickerList>();
        var starts = 0;
        var picker = room.Put("Single", 0, 0).Get<RandomItemPicker>()!;
        picker.onStartEvent += () => starts++;
        room.Run(1);
        Assert.Equal(0, starts);
        list.Initialize();
        Assert.Equal(1, starts);
        // Switching the picker off and on again after Initialize counts as a new start, so a
        // handler of onStartEvent must cope with several calls.
        picker.Enabled = false;
        picker.Enabled = true; // enabled later, it starts at once
        Assert.Equal(2, starts);
        // A machine that is added to the place later starts at once, too.
        var machine = room.Put("ChewingGum", 0, -3);
        room.Run(0.1);
        Assert.True(machine.FindBelow<Counter>()!.isActive);
    }

    [Fact]
    public void A_random_item_list_returns_the_requested_number_of_items()
    {
        var groceries = Assets.Get<RandomItemList>("Groceries");
        Assert.Empty(groceries.GetRandomItems(0));
        // Names repeat among 100 draws, so only the set of them is compared.
        Assert.Equal(["Apple", "Cup"], groceries.GetRandomItems(100).Select(static item => item.Name).Distinct().Order());
        // The new text replaces the old entries instead of adding to them: with Phone as the only
        // entry, a single draw must return it. The weight is written as a string here and must be
        // accepted.
        groceries.UpdateRandomItemList("""{ "itemsArray": [{ "name": "Phone", "weight": "3" }] }""");
        Assert.Equal("Phone", Assert.Single(groceries.GetRandomItems(1)).Name);
    }

    /// <summary>
    /// EggTimer leaves out the days when they are zero and pads nothing. Calendar begins with the
    /// largest unit that isn't zero and shows two units, while LongCalendar shows all four. Zero
    /// takes the singular for hours but the plural for minutes: "00 hour 00 mins". StopWatch pads
    /// both minutes and seconds.
    /// </summary>
    [Theory]
    [InlineData("EggTimer", 0, 2, 3, 4, "2:3:4")]
    [InlineData("EggTimer", 1, 2, 0, 0, "1d 2:0:0")]
    [InlineData("EggTimer", 0, 0, 0, 0, "0:0:0")]
    [InlineData("Calendar", 0, 2, 1, 5, "02 hours 01 min")]
    [InlineData("Calendar", 0, 1, 3, 0, "01 hour 03 mins")]
    [InlineData("Calendar", 1, 1, 0, 0, "1 day 01 hour")]
    [InlineData("Calendar", 0, 0, 1, 1, "01 min 01s")]
    [InlineData("LongCalendar", 3, 0, 0, 0, "3 days 00 hour 00 mins 00s")]
    [InlineData("StopWatch", 0, 0, 0, 45, "00:45 left")]
    [InlineData("StopWatch", 0, 0, 2, 45, "02:45 left")]
    public void A_countdown_shows_the_remaining_time(string template, int days, int hours, int minutes, int seconds, string expected)
    {
        var counter = room.Put(template, 0, 0).Get<Counter>()!;
        // The extra half second keeps the 0.1 seconds run below from crossing a whole second:
        // 2:3:4.5 becomes about 2:3:4.4 and still shows 4. In the row of zeros it keeps the
        // countdown from reaching its end.
        SetRemaining(counter, new TimeSpan(days, hours, minutes, seconds) + TimeSpan.FromSeconds(0.5));
        room.Run(0.1);
        Assert.Equal(expected, counter.Object.FindBelow<Label>()!.Text);
    }

    [Theory]
    [InlineData("EggTimer", true)]
    [InlineData("Calendar", false)]
    public void A_countdown_rings_once_and_starts_over_or_stops(string template, bool startsOver)
    {
        var counter = room.Put(template, 0, 0).Get<Counter>()!;
        SetRemaining(counter, TimeSpan.FromSeconds(1));
        room.Run(0.5);
        // Of the one second, 0.5 are used up before the pause and 0.4 after it, which leaves 0.1
        // and no ring. If the five seconds of the pause counted, the bell would have rung already.
        counter.SetActive(false);
        room.Run(5);
        counter.SetActive(true); // continues where it stopped
        room.Run(0.4);
        Assert.Equal(0, counter.Get<Bell>()!.Rings);
        room.Run(1);
        Assert.Equal((1, startsOver), (counter.Get<Bell>()!.Rings, counter.isActive));
        // Either way the countdown is back at about its full time. It is rounded because a
        // restarted one has already lost a little: two days less half a second have Days = 1, but
        // TotalDays rounds to 2.
        Assert.Equal(counter.TotalTimeSpan.Days, (int)Math.Round(counter.RemainingTimeSpan.TotalDays));
    }

    [Fact]
    public void A_paused_recolorer_applies_the_last_colour_when_resumed()
    {
        var curtain = room.Put("Curtain", 0, 0);
        var recolorer = curtain.Get<Recolorer>()!;
        var sprites = curtain.AllBelow<Sprite>();
        Assert.All(sprites, static sprite => Assert.Equal("00FF00", sprite.Tint.ToHex()));
        // A text without "#" gets one in CurrentColorHex and keeps its lower case, while a Color,
        // used further down, is reported in upper case without "#".
        recolorer.Recolor("ff0000");
        Assert.Equal(("#ff0000", "FF0000"), (recolorer.CurrentColorHex, sprites[1].Tint.ToHex()));
        // Five digits make no colour. The text is still remembered as the current one, but the
        // sprites stay red.
        recolorer.Recolor("#12345");
        Assert.Equal(("#12345", "FF0000"), (recolorer.CurrentColorHex, sprites[1].Tint.ToHex()));
        recolorer.Pause();
        // While paused, only CurrentColorHex changes. The sprites turn blue in Resume.
        recolorer.Recolor(Color.Parse("#0000FF"));
        Assert.Equal(("0000FF", "FF0000"), (recolorer.CurrentColorHex, sprites[1].Tint.ToHex()));
        recolorer.Resume();
        Assert.Equal("0000FF", sprites[1].Tint.ToHex());
    }

    [Fact]
    public void Pictures_change_by_number_or_by_chance_without_repeats()
    {
        var slides = room.Put("Slides", 0, 0);
        var changer = slides.Get<SpriteChanger>()!;
        var sprite = slides.FindBelow<Sprite>()!;
        var notifications = new List<string?>();
        changer.OnSpriteChanged += picture => notifications.Add(picture?.Name);
        // The numbers in the method names don't match the picture names: 03 shows "two", 02
        // reports no picture at all, and the reset shows "one".
        changer.SetSprite03();
        changer.SetSprite02();
        changer.ResetSprite();
        Assert.Equal(["two", null, "one"], notifications);
        for (var round = 0; round < 5; round++)
        {
            var shown = new List<string?>();
            for (var i = 0; i < 3; i++)
            {
                changer.SetRandomImage();
                shown.Add(sprite.Picture?.Name);
            }
            // Three draws in a row must show each of the three pictures once, in whatever order.
            // The same picture may still end one round and begin the next; that isn't checked.
            Assert.Equal(["one", "three", "two"], shown.Order());
        }
        // The count is still three from the calls above, so a random change raises no
        // OnSpriteChanged.
        Assert.Equal(3, notifications.Count);
    }

    [Fact]
    public void An_item_shows_its_shadow_only_while_held()
    {
        var kite = room.Put("Kite", 0, -3);
        var shadow = kite.Child("Main/Shadow")!;
        Assert.False(shadow.Active);
        var held = kite.Get<Draggable>()!;
        held.PickUp();
        // One below the order of a selected item puts the shadow directly behind the item that
        // casts it.
        Assert.Equal((true, World.SelectedSortingOrder - 1), (shadow.Active, shadow.Get<Sprite>()!.Order));
        // Changing the picture of the held item must change that of its shadow as well.
        kite.FindBelow<SpriteChanger>()!.SetSprite01();
        Assert.Equal("two", shadow.Get<Sprite>()!.Picture?.Name);
        held.Drop();
        Assert.False(shadow.Active);
    }

    [Fact]
    public void A_skin_hides_the_sprites_for_which_there_is_no_picture()
    {
        var skins = Assets.Get<SkinsDB>("Walls");
        var wall = room.Put("Wall", 0, 0);
        wall.Get<Reskinner>()!.Skin(Assets.Get<Skin>("Bare"));
        // The key contains the folder, which tells "one" of the bare skin from "painted/one". The
        // second sprite is switched off for lack of a picture, and the next skin must switch it on
        // again.
        Assert.Equal(("one", false), (GetSprite("One").Picture?.Key, GetSprite("Two").Enabled));
        wall.Get<Reskinner>()!.Skin(skins.FetchSkin("Painted")!);
        // The second picture is shared by all skins of this list.
        Assert.Equal(("painted/one", true), (GetSprite("One").Picture?.Key, GetSprite("Two").Enabled));

        Sprite GetSprite(string part) => wall.Child(part)!.Get<Sprite>()!;
    }

    [Fact]
    public void Skins_of_a_pack_are_added_once_and_unlocked_by_stars()
    {
        var skins = Assets.Get<SkinsDB>("Walls");
        var pack = Assets.Get<SubSkinsDB>("Pack");
        var added = new List<Skin>();
        skins.onSkinAddedEvent += added.Add;
        // Three requests for the same pack, two of them from one place, must still add each skin
        // only once.
        foreach (var place in new[] { "Moon", "Mars", "Moon" }) pack.Initialize(place);
        room.Run(0.2);
        Assert.Equal(["Cheap", "Dear", "Hidden"], added.Select(static skin => skin.Name).Order());
        // The skins belong to the place that requested the pack first.
        Assert.Equal((true, false), (skins.SceneContainsSkin("Moon", added[0]), skins.SceneContainsSkin("Mars", added[0])));
        var unlocked = new List<Skin>();
        // The ranges meet at 4 and 9 stars. A skin whose limit is such a shared number would be
        // listed twice if both ends of a range counted, and (9, 9) gains no stars and so must
        // unlock nothing.
        foreach (var (before, now) in new[] { (0, 4), (4, 9), (9, 9), (9, 10) }) skins.CheckIfSkinWasUnlocked(ref unlocked, before, now);
        Assert.Equal(["Cheap", "Dear"], unlocked.Select(static skin => skin.Name));
        pack.RemoveSkins();
        Assert.Empty(skins.DownloadedSkins);
    }

    [Fact]
    public void Each_visit_to_a_scene_shows_another_skin_or_a_mix_of_all_skins()
    {
        // ToList makes the 60 visits once and in order. Without it, each check below would
        // enumerate the query again and make new visits with other results.
        var visits = Enumerable.Range(0, 60).Select(visit => Visit()).ToList();
        Assert.Equal("Shared", visits[0]);
        Assert.NotEqual("Painted", visits[1]); // the first skin in the list counts as seen
        Assert.Equal(["Bare", "Framed", "Mixed", "Painted"], visits.Skip(1).Distinct().Order());
        // Pairs each visit with the next one, leaving out the first visit with its shared skin.
        Assert.All(visits.Skip(1).Zip(visits.Skip(2)), static pair => Assert.NotEqual(pair.First, pair.Second));

        string Visit()
        {
            var painter = Assets.Get<SceneObject>("Painter").Copy();
            // The painter is already there when the walls are copied, and their skins are read
            // without a frame in between. Nine walls make a mix easy to recognise: if each drew
            // evenly from three skins, all would match by luck only once in 3^8 = 6561 visits.
            var walls = Enumerable.Range(0, 9).Select(static _ => Assets.Get<SceneObject>("Wall").Copy()).ToList();
            var skins = walls.Select(static wall => wall.Get<Reskinner>()!.CurrentSkin!.Name).Distinct().ToList();
            foreach (var item in walls.Append(painter)) item.Destroy();
            room.RunFrame();
            return skins is [var one] ? one : "Mixed";
        }
    }

    [Fact]
    public void Interface_panels_slide_away_and_back_even_if_reversed_halfway()
    {
        var shutters = Assets.Get<SceneObject>("Shutters").Copy();
        room.RunFrame();
        Click("Away");
        room.Run(0.25);
        // The right panel travels from 0 to 200, so it is about halfway when it is sent back.
        Assert.InRange(GetX("Right"), 60, 140);
        Click("Back");
        room.Run(0.7);
        Assert.Equal((0, 0, false), (GetX("Left"), GetX("Right"), shutters.Child("View")!.Active));
        Click("Away");
        // A second click in the same direction must neither turn the panels round nor send them
        // further.
        Click("Away");
        room.Run(0.7);
        Assert.Equal((-100, 200, true), (GetX("Left"), GetX("Right"), shutters.Child("View")!.Active));

        void Click(string button) => shutters.Child(button)!.Get<Button>()!.Click();
        float GetX(string part) => Frame.Of(shutters.Child(part)!).Position.X;
    }

    [Fact]
    public void The_clock_shows_the_current_time()
    {
        var clock = room.Put("Clock", 0, 0);
        var testClock = new TestClock();
        // Advance takes minutes. The extra 0.001 (0.06 seconds) keeps rounding from leaving the
        // clock just before 15:30, when a full minute would be missing.
        testClock.Advance((new TimeSpan(15, 30, 0) - testClock.GetLocalNow().TimeOfDay).TotalMinutes + 0.001);
        room.Run(0.3);
        // 15:30 is 3.5 hours past twelve: 3.5 * 30 = 105 degrees, negative because clockwise. The
        // minute hand stands at half a turn, where 180 and -180 mean the same, hence the absolute
        // value.
        Assert.Equal(-105, clock.Child("Hour")!.Angle, 0.01f);
        Assert.Equal(180, MathF.Abs(clock.Child("Minute")!.Angle), 0.01f);
    }

    /// <summary>
    /// Reaches the wanted time by subtracting the difference: with 10 seconds remaining and 1
    /// wanted, it takes off 9. If more time is wanted than remains, the difference is negative and
    /// time is added.
    /// </summary>
    private static void SetRemaining(Counter counter, TimeSpan left) => counter.Subtract(counter.RemainingTimeSpan - left);

    /// <summary>
    /// Sorting makes the result independent of which shelf is where: heights of 2, 1, 0 and of 1,
    /// 0, 2 count as equal. Rounding to three digits hides the small errors of float sums.
    /// </summary>
    private static float[] GetHeights(IEnumerable<MovableShelf> shelves) =>
    [
        .. shelves.Select(static shelf => MathF.Round(shelf.Object.Position.Y, 3)).Order()
    ];
}
