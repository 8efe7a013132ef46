/*
 * Checks how larders, fridges, hampers and drawers fill up over time, and what becomes of their
 * countdowns and contents across restarts, pauses and clock changes. Most tests put a piece of
 * furniture into the room, let a measured time pass and compare the number from CountIn with the
 * expected one. The end of a countdown is kept as text in Settings, so tests write a past or
 * future time there to imitate a closed game, while TestClock moves the time under a running one.
 * Tests that need a furnished place call Enter first, which replaces the room.
 */
using System.Numerics;
using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.Behaviours.Furniture;
using Game.Behaviours.Supplies;
using Game.Kitchen.Supplies;
using Game.Tests.App;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.Formats;

namespace Game.Tests.Kitchen;

/// <summary>Tests furniture that fills up again by itself.</summary>
public sealed class RefillTests : IDisposable
{
    /// <summary>
    /// Not readonly, because Enter exchanges it. Dispose therefore closes whichever room is
    /// current.
    /// </summary>
    private Playroom room = new();

    public void Dispose() => room.Dispose();

    [Fact]
    public void A_closed_larder_fills_up_and_refills_after_an_item_was_taken()
    {
        var larder = room.Put("Larder", 0, -3);
        var contents = larder.Get<NewRandomItemContainer>()!;
        var counter = larder.FindBelow<DynamicCounter>()!;
        room.Run(1);
        // About halfway through the countdown the larder must still be empty, which shows that it
        // doesn't fill at once.
        Assert.Equal((true, 0), (counter.isActive, CountIn(contents)));
        room.Run(1);
        // The event after filling is raised even if the player hasn't looked inside yet.
        Assert.Equal((false, 4, 1), (counter.isActive, CountIn(contents), larder.Get<Bell>()!.Rings));
        // Items behind the closed door exist already but must not be picked up until the door is
        // opened.
        Assert.All(Scenes.All<Draggable>(), static item => Assert.False(item.CanBePickedUp));

        room.Play("tap Closed, wait 1.5");
        Assert.All(Scenes.All<Draggable>(), static item => Assert.True(item.CanBePickedUp && item.IsInSurface(item.LandedSurface)));
        room.Drag(Scenes.All<Draggable>()[0], new Vector2(6, -3));
        // Taking one of the four items starts the countdown again at once.
        Assert.Equal((true, 3), (counter.isActive, CountIn(contents)));
        room.Run(5);
        Assert.Equal((false, 4), (counter.isActive, CountIn(contents)));
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void The_refill_countdown_continues_while_the_game_is_closed()
    {
        // The time is stored before the larder is put in, so that the larder finds a countdown
        // that ended long ago.
        Settings.SetText("larder_time", "2020-01-01T10:00:00.0000000+01:00");
        var expiredLarder = room.Put("Larder", 0, -3).Get<NewRandomItemContainer>()!;
        room.Run(0.7); // two seconds, with those that Put takes
        Assert.Equal(4, CountIn(expiredLarder));
        Settings.SetText("larder_time", "2999-01-01T10:00:00.0000000+01:00"); // the computer's clock was wrong then, or is wrong now
        var futureLarder = room.Put("Larder", 5, -3).Get<NewRandomItemContainer>()!;
        room.Run(3);
        // An end centuries away must not keep the larder empty: it fills within the usual few
        // seconds.
        Assert.Equal(4, CountIn(futureLarder));
    }

    /// <summary>
    /// A jump forward by a minute passes the end of the countdown, so 0.1 seconds suffice
    /// afterwards. After a jump back by an hour the larder may take its normal time, but not an
    /// hour longer. The third case jumps back first and must still notice the later jump forward.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 0.1)]
    [InlineData(0, -60, 3)] // the clock was corrected in between
    [InlineData(-60, 1, 0.1)]
    public void The_refill_countdown_continues_while_the_game_is_paused(double firstBreak, double secondBreak, double secondsLeft)
    {
        var clock = new TestClock();
        var larder = room.Put("Larder", 0, -3).Get<NewRandomItemContainer>()!;
        foreach (var minutes in new[] { firstBreak, secondBreak })
        {
            clock.Advance(minutes);
            room.LoseFocusBriefly();
        }
        room.Run(secondsLeft);
        Assert.Equal(4, CountIn(larder));
    }

    /// <summary>
    /// Unlike in a pause, the game gets no loss of focus here. The clock simply jumps between two
    /// frames.
    /// </summary>
    [Fact]
    public void The_refill_countdown_continues_while_the_computer_sleeps()
    {
        var clock = new TestClock();
        var larder = room.Put("Larder", 0, -3).Get<NewRandomItemContainer>()!;
        clock.Advance(1);
        room.Run(0.1);
        Assert.Equal(4, CountIn(larder));
    }

    /// <summary>The countdown of a full fridge has no end that could be moved.</summary>
    [Fact]
    public void Setting_the_clock_back_causes_no_error_with_a_full_fridge()
    {
        Enter("Serialized_Home", Playroom.GameContent);
        new TestClock().Advance(-60);
        room.LoseFocusBriefly();
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void The_fridge_at_home_is_full_again_if_the_countdown_ended_before_a_restart()
    {
        Enter("Serialized_Home", Playroom.GameContent);
        room.Run(1);
        var before = CountIn(Fridge());
        var food = Fridge().Object.AllBelow<Draggable>(inactiveToo: true)[0];
        // The item is moved by direct calls, without opening the fridge or using the pointer.
        food.PickUp();
        food.SetPosition(new Vector2(0, -4));
        food.Drop();
        room.Run(2);
        Assert.Equal(before - 1, CountIn(Fridge()));
        // Overwritten after the item was taken and just before the restart, so that the reopened
        // room finds a countdown that has already ended.
        Settings.SetText("fridge_notification_fire_time", "2020-01-01T10:00:00.0000000+01:00");
        room.Restart();
        room.Run(3);
        Assert.Equal(before, CountIn(Fridge()));

        // Looks the fridge up at each call, so that counts after the restart come from the newly
        // opened room.
        static NewRandomItemContainer Fridge() => Scenes.All<NewRandomItemContainer>()[0];
    }

    [Fact]
    public void A_hamper_gains_a_few_items_after_each_countdown_until_the_hamper_is_full()
    {
        var hamper = room.Put("Hamper", 0, -4);
        var contents = hamper.Get<RandomItemContainer>()!;
        var counter = hamper.FindBelow<Counter>()!;
        hamper.Get<RandomItemPicker>()!.StartTimer();
        var counts = new List<int>();
        for (var round = 0; round < 4; round++)
        {
            room.Run(2.1);
            counts.Add(CountIn(contents));
        }
        // Each countdown adds three items, but the hamper holds seven: 3, 6, then only one more,
        // then none.
        Assert.Equal([3, 6, 7, 7], counts);
        Assert.False(counter.isActive);
        // The hamper itself can be dragged too, so the search skips whatever has a container.
        Scenes.All<Draggable>().First(static item => item.Get<Container>() is null).PickUp();
        Assert.True(counter.isActive);
    }

    [Fact]
    public void An_emptied_drawer_stays_empty_after_a_restart_until_one_of_its_items_is_destroyed()
    {
        Enter("Serialized_Playroom");
        room.Put("Dresser", 3, -4);
        var before = Scenes.All<Generated>().Count;
        // The drawer gives out two items in all. The third opening adds nothing, and neither does
        // the one after the restart.
        Assert.Equal([1, 2, 2], [Take(), Take(), Take()]);
        room.Restart();
        Assert.Equal(2, Take());
        Scenes.All<Generated>()[0].Object.Destroy();
        room.RunFrame();
        Assert.Equal(2, Take());

        // Taps the drawer and returns how many generated items exist beyond those counted at the
        // start. It is a total, not the number added by this tap.
        int Take()
        {
            room.Play("tap Drawer, wait 1.5");
            return Scenes.All<Generated>().Count - before;
        }
    }

    [Fact]
    public void Repeated_visits_do_not_overfill_larders_and_hampers()
    {
        Enter("Serialized_Larder");
        for (var visit = 0; visit < 3; visit++)
        {
            room.Run(8);
            // Four and seven are the full counts. Each round waits long enough for another
            // filling, so anything added on top of restored contents would show up.
            Assert.Equal((4, 7), (CountIn(Scenes.All<NewRandomItemContainer>()[0]), CountIn(Scenes.All<RandomItemContainer>()[0])));
            room.Restart();
        }
        Assert.Empty(room.Problems);
    }

    /// <summary>The fridge in a saved room may have been one that doesn't fill up.</summary>
    [Fact]
    public void A_larder_restores_the_contents_saved_by_a_plain_fridge()
    {
        var door = room.Put("Larder", 0, -3).Get<Door>()!;
        var saved = new DoorData
        {
            isOpen = true, containerData = new ContainerData([new BaseData { name = "Apple", x = 0.5f, y = 0.7f }])
        };
        // Deserialize runs as a routine over several steps and asks the given function to make
        // each saved item, here a copy of the named template.
        door.StartRoutine(door.Deserialize(saved, static (record, put) => put(Assets.Get<SceneObject>(record.name!).Copy())));
        room.Run(0.1);
        // One item, not four: the saved apple is there and nothing was filled in beside it.
        Assert.Equal(1, CountIn(door.Get<Container>()!));
    }

    [Fact]
    public void Refilling_a_larder_puts_no_items_into_a_chest_inside_the_larder()
    {
        Enter("Serialized_Larder");
        room.Play("tap Larder/Main/Closed");
        var chest = room.Put("Chest", 5, 0.5f);
        // Makes sure that the chest really landed inside the larder, since the test would prove
        // nothing otherwise.
        Assert.Equal("Larder", chest.Root.Name);
        room.Restart();
        room.Run(8);
        var larder = Scenes.All<NewRandomItemContainer>()[0];
        // An item of the larder has the larder as its parent's parent. One put into the chest
        // would sit deeper and fail.
        Assert.All(larder.Object.AllBelow<Draggable>(inactiveToo: true), item => Assert.Equal(larder.Object, item.Object.Parent!.Parent));
    }

    /// <summary>Replaces the empty playroom by another place.</summary>
    private void Enter(string scene, params string[] content)
    {
        room.Dispose();
        room = new Playroom(scene, content);
        room.WaitForRoom();
    }

    /// <summary>
    /// Counts what would be saved, so items are included whether or not the player can see them.
    /// </summary>
    private static int CountIn(Container container) => container.Serialize(static item => item.SerializeData()).objects!.Count;
}
