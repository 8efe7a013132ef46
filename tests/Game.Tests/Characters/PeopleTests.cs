/*
 * Tests how characters deal with items, furniture, each other and restarts, in the saved party
 * room. The constructor waits until that room can be played in, and each test case has a room of
 * its own. Tests place characters and items with Put, then act through the pointer with room.Drag
 * and room.Play, or call components directly to reach a state without a drag. Nothing moves until
 * the room runs, so waits stand between an action and its check. After a restart, objects have to
 * be looked up again by name.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Audio;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Game.App.Touch;
using Game.Behaviours.Furniture;
using Game.Behaviours.Supplies;
using Game.Characters;
using Game.Characters.Meeting;
using Game.Kitchen.Recipes;
using Game.Places;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Tests.Characters;

/// <summary>Tests characters at a party: carried, fed, dressed, seated and greeting one another.</summary>
public sealed class PeopleTests : IDisposable
{
    /// <summary>
    /// The party content causes this problem by itself, so tests that look at the room's problems
    /// have to accept this line and no other.
    /// </summary>
    private const string DuplicateGreeting = "Greetings: Ann has several greetings for Ben; the first one is used";

    private readonly Playroom room = new("Serialized_Party", Playroom.GetPath("party"), Playroom.GameContent);

    /// <summary>
    /// The room is loaded from saved data, so nothing may be put into it before the scene change is
    /// over and the game is running.
    /// </summary>
    public PeopleTests() => room.WaitForRoom();

    /// <summary>
    /// Each name is used as the template to put into the room. A name added here runs through every
    /// theory that refers to this list.
    /// </summary>
    public static TheoryData<string> AllCharacters =>
    [
        "Vessa", "Ro", "Ava", "Emma", "Lena", "Maya", "Mom", "Dad", "Grandma", "Grandpa", "Baby"
    ];

    public void Dispose() => room.Dispose();

    [Theory]
    [MemberData(nameof(AllCharacters))]
    public void Food_is_eaten_only_when_dropped_at_the_mouth(string name)
    {
        var person = Put(name, 0);
        var meals = 0;
        Character.OnEdibleConsumedEvent += (_, _) => meals++;
        var apple = room.Put("Apple", -6, -3);
        var pear = room.Put("Pear", -4, -3);
        var mouth = person.Object.FindBelow<Mouth>()!.Object.Position.Flat();

        room.Drag(pear, mouth, mouth + new Vector2(3, 0)); // held at the mouth, but dropped elsewhere
        // The apple is released a little below the mouth, which must still count as feeding.
        room.Drag(apple, mouth - new Vector2(0, 0.3f));
        room.Run(3);
        // One meal means that the apple was eaten and that the pear, which was merely led past the
        // mouth, was not.
        Assert.Equal((1, true, false), (meals, apple.IsDestroyed, pear.IsDestroyed));
        Assert.Equal(Draggable.State.Stable, pear.Get<Draggable>()!.CurrentState);
        Assert.All(room.Problems, static line => Assert.Equal(DuplicateGreeting, line));
    }

    /// <summary>A chewing character holds its hands in front of its face, where they could catch the food.</summary>
    [Theory]
    [MemberData(nameof(AllCharacters))]
    public void A_character_can_eat_more_food_while_still_chewing(string name)
    {
        var mouth = Put(name, 0).Object.FindBelow<Mouth>()!.Object;
        List<SceneObject> apples = [.. Enumerable.Range(0, 5).Select(place => room.Put("Apple", place - 7, -3))];
        foreach (var apple in apples)
        {
            room.Drag(apple, mouth.Position.Flat() - new Vector2(0, 0.2f));
            // Half a second is shorter than a meal, so the next apple arrives while the character
            // still chews the last one.
            room.Run(0.5);
        }
        room.Run(3);
        Assert.All(apples, static apple => Assert.True(apple.IsDestroyed));
    }

    [Theory]
    [MemberData(nameof(AllCharacters))]
    public void Items_dropped_on_hands_and_head_stay_there_when_the_character_is_moved(string name)
    {
        var person = Put(name, 0);
        var cup = room.Put("Cup", -6, -3);
        var hat = room.Put("SunHat", -4, -3);
        // One cup goes from hand to hand, so this also tests taking it out of a hand. It ends in
        // the last hand, where it has to stay while the character is carried.
        foreach (var hand in person.Object.AllBelow<HoldPoint>())
        {
            room.Drag(cup, hand.Object.Position.Flat());
            room.Run(0.5);
            Assert.Equal(hand, cup.Get<Snappable>()!.CurrentSnapPoint);
        }
        var head = FindWearPoint("Hat", person.Object);
        room.Drag(hat, head.Position.Flat());
        room.Drag(person.Object, new Vector2(2, 1));
        room.Run(2);
        // A held or worn item is a child of the point that it snapped to. Equal parents therefore
        // show that neither item fell off on the way.
        Assert.Equal((cup.Get<Snappable>()!.CurrentSnapPoint!.Object, head), (cup.Parent, hat.Parent));
        Assert.All(room.Problems, static line => Assert.Equal(DuplicateGreeting, line));
    }

    [Fact]
    public void A_held_item_responds_to_touches_down_to_its_lower_end()
    {
        var guitar = room.Put("Guitar", 4, -3);
        // The guitar is snapped directly, since this test is about its touch area and not about
        // the drag.
        guitar.Get<Snappable>()!.SetSnapPoint(Put("Mom", 0).Object.FindBelow<HoldPoint>(), false);
        room.Run(1);
        // The lower edges of the touch box and of the picture must agree to within 0.01 units.
        Assert.Equal(guitar.Child("Main")!.Get<Sprite>()!.Bounds.Min.Y, guitar.Get<Box>()!.Bounds.Min.Y, 0.01f);
    }

    /// <summary>On top of the hand, it would hide the character's face.</summary>
    [Fact]
    public void A_held_basket_hangs_from_the_arm()
    {
        var basket = room.Put("PicnicBasket", 4, -3);
        var hand = Put("Mom", 0).Object.FindBelow<HoldPoint>()!;
        hand.Snap(basket.Get<Snappable>());
        room.Run(1);
        // The top of the basket may be at most 0.4 units above the hand, so nearly all of it has
        // to be below.
        Assert.InRange(basket.Get<Box>()!.Bounds.Max.Y - hand.Object.Position.Y, 0, 0.4f);
    }

    /// <summary>The hand is beyond the edge, where nothing can be dropped.</summary>
    [Fact]
    public void An_item_that_is_touched_for_long_stays_in_the_hand_of_a_character_at_the_edge()
    {
        // The baby stands half a unit from the left end of the world, which brings its hand beyond
        // the edge.
        var hand = Put("Baby", World.GetWorldLeftEdge + 0.5f).Object.FindBelow<HoldPoint>();
        var pillow = room.Put("Pillow", 4, -3).Get<Snappable>()!;
        pillow.SetSnapPoint(hand, false);
        room.Run(1);
        // The finger presses beside the centre and doesn't move afterwards, so whatever happens
        // next comes from the long touch alone.
        room.Press(Camera.Main!.WorldToScreen(pillow.Get<Box>()!.Center + new Vector2(0.3f, 0)));
        room.Run(0.7);
        // The long touch has taken the pillow out of the hand. Without this check, the test would
        // also pass if the touch had missed the pillow.
        Assert.Null(pillow.CurrentSnapPoint);
        room.Release();
        room.Run(1);
        // On release the pillow has to return to the same hand instead of dropping at the edge.
        Assert.Equal(hand, pillow.CurrentSnapPoint);
    }

    [Theory]
    [InlineData("Milk")]
    [InlineData("Cup")]
    public void A_drink_dropped_at_the_mouth_is_taken_into_a_free_hand(string kind)
    {
        var mom = Put("Mom", 0).Object;
        var mouth = mom.FindBelow<Mouth>()!.Object.Position.Flat();
        // Two drinks fill both hands, one after the other. The wait lets the character finish with
        // the first before the second arrives.
        foreach (var drink in (SceneObject[])[room.Put(kind, -4, -3), room.Put(kind, 4, -3)])
        {
            room.Drag(drink, mouth - new Vector2(0, 0.3f));
            room.Run(4);
            Assert.Equal(mom, drink.Get<Snappable>()!.CurrentSnapPoint?.FindAbove<Character>()?.Object);
        }
        var third = room.Put(kind, 5, -3);
        room.Drag(third, mouth - new Vector2(0, 0.3f));
        room.Run(2);
        // With both hands full, the third drink must not snap to anything.
        Assert.False(third.Get<Snappable>()!.IsSnapped);
    }

    [Fact]
    public void A_cup_moves_smoothly_to_the_mouth_and_back()
    {
        var mom = Put("Mom", 0).Object;
        var cup = room.Put("Cup", -4, -3);
        room.Drag(cup, mom.FindBelow<Mouth>()!.Object.Position.Flat() - new Vector2(0, 0.3f));
        room.Run(0.5);
        // The lower limit shows that the cup moves at all, as it would pass any upper limit by
        // staying still. The upper limit rules out a jump within one frame.
        Assert.InRange(FindLongestStep(cup), 0.1f, 0.5f);
    }

    [Fact]
    public void A_cuddled_teddy_moves_smoothly_back_to_the_hand()
    {
        var mom = Put("Mom", 0).Object;
        var teddy = room.Put("Teddy", -4, -3);
        room.Drag(teddy, mom.FindBelow<HoldPoint>()!.Object.Position.Flat());
        room.Run(0.5);
        // The same limits as for the cup: the teddy has to move, but without a jump.
        Assert.InRange(FindLongestStep(teddy), 0.1f, 0.5f);
    }

    [Fact]
    public void A_finished_drink_becomes_an_empty_glass_without_interrupting_a_drag()
    {
        var mom = Put("Mom", 0).Object;
        var drink = room.Put("BerrySmoothie", -4, -3);
        var pear = room.Put("Pear", 4, -3);
        var mouth = mom.FindBelow<Mouth>()!.Object.Position.Flat() - new Vector2(0, 0.3f);
        // Invariant formatting writes decimal points in every culture. A decimal comma would be
        // read as the separator between two steps of the walk.
        room.Play(FormattableString.Invariant($"press BerrySmoothie, wait 0.3, move {mouth.X} {mouth.Y}, wait 1.2, release"));
        // The pear is pressed just after the drink was dropped, and it isn't released. The glass
        // is thus exchanged in the middle of this drag.
        room.Play("wait 0.2, press Pear, wait 0.3, move 4 0, wait 4");
        Assert.True(drink.IsDestroyed);
        // The finger still holds the pear, so creating the glass must not have ended the drag.
        Assert.True(pear.Get<Draggable>()!.IsBeingDragged);
        var glass = Scenes.All<Draggable>().Find(static item => item.Object.Name.StartsWith("EmptySmoothie", StringComparison.Ordinal))!;
        // The glass must have taken the place of the drink in Mom's hand instead of falling.
        Assert.Equal(mom, glass.Get<Snappable>()!.CurrentSnapPoint?.FindAbove<Character>()?.Object);
    }

    [Theory]
    [MemberData(nameof(AllCharacters))]
    public void Glasses_dropped_on_the_nose_of_any_character_stay_there(string name)
    {
        var nose = FindWearPoint("Glasses", Put(name, 0).Object);
        var glasses = room.Put("Glasses", -4, -3);
        // The glasses are dropped exactly on the wear point, wherever the face of this character
        // has it.
        room.Drag(glasses, nose.Position.Flat());
        room.Run(0.5);
        Assert.Equal(nose, glasses.Parent);
    }

    [Theory]
    [MemberData(nameof(AllCharacters))]
    public void The_touch_area_of_a_character_fits_when_standing_sitting_or_lying(string name)
    {
        var person = Put(name, 0);
        var mouth = person.Object.FindBelow<Mouth>()!.Object;
        var seat = PutAndFindPoint("ChairLeft", -5);
        var pillow = PutAndFindPoint("Bed", 4);
        // Null stands for the floor. It comes first and last, so the touch area must also return
        // to its standing shape after sitting and lying.
        foreach (var place in new[] { null, seat, pillow, null })
        {
            // Dragging to the floor takes the character off its seat or bed, while the other
            // places are set directly.
            if (place is null) room.Drag(person.Object, new Vector2(0, -3));
            else person.Get<Snappable>()!.SetSnapPoint(place, false);
            room.Run(2);
            Assert.True(person.Get<Box>()!.Contains(mouth.Position.Flat()), $"{name} on {place}");
            // This point is just below the top of the standing character. It must be inside the
            // touch box when standing, but outside when sitting or lying, where the box would
            // otherwise cover things above.
            var top = person.Object.Position.Flat() + new Vector2(0, person.Get<Base>()!.TopEdgeOffset - 0.1f);
            Assert.Equal(place is null, person.Get<Box>()!.Contains(top));
        }

        SnapPoint PutAndFindPoint(string furniture, float x) => room.Put(furniture, x, -4).FindBelow<SnapPoint>()!;
    }

    /// <summary>Towels hang above the bath. A character in the bath must not be taken instead of them.</summary>
    [Fact]
    public void A_character_in_a_bath_cannot_be_touched_above_its_head()
    {
        var person = Put("Mom", 5);
        var water = room.Put("Bathtub", 0, -4).FindBelow<Surface>()!;
        // The character is let go slightly above the water, so that it lands in it.
        room.Drag(person.Object, new Vector2(0, water.GetTopEdge() + 0.3f));
        room.Run(2);
        Assert.Equal(water, person.Get<Draggable>()!.LandedSurface);
        var head = person.Object.Child("Main/neck/head")!.Position.Flat();
        // Half a unit above the head still belongs to the character, but two units above it is
        // where the towels are.
        Assert.Equal([true, false], new[] { 0.5f, 2 }.Select(height => person.Get<Box>()!.Contains(head + new Vector2(0, height))));

        room.Drag(person.Object, new Vector2(5, -3));
        room.Run(2);
        // Out of the bath, the box must have its full height again.
        Assert.Equal(4.3f, person.Get<Box>()!.Size.Y);
    }

    [Fact]
    public void A_character_called_out_of_a_closed_theatre_can_hold_items_again()
    {
        var theatre = room.Put("PuppetTheatre", 4, -4);
        theatre.Get<Cupboard>()!.Open();
        var baby = Put("Baby", -2);
        room.Drag(baby.Object, theatre.FindBelow<Surface>()!.Collider.Center);
        room.Run(1.5);
        // Being below the theatre in the object tree means that closing it affects the baby too.
        Assert.True(baby.Object.IsBelow(theatre));
        // The baby is called while the curtain hides it, so it leaves without having been dragged
        // out.
        theatre.Get<Cupboard>()!.Close();
        for (var call = 0; call < 2; call++) // sends the character away, and back into the room
        {
            Scenes.First<CharacterSpawner>()!.ShowOrHideCharacter("Baby", dragOnSpawning: false, shouldPlaySpawnAnimation: false);
            room.Run(2);
        }
        var cup = room.Put("Cup", -6, -3);
        room.Drag(cup, baby.Object.FindBelow<HoldPoint>()!.Object.Position.Flat());
        // The cup stays if the hand accepts items again, which the closed theatre must not have
        // prevented for good.
        Assert.True(cup.IsBelow(baby.Object));
    }

    [Fact]
    public void A_sleeper_does_not_take_items_in_front_of_the_tent_after_it_was_opened()
    {
        var tent = room.Put("Tent", 0, -4).Get<Door>()!;
        tent.Open();
        var vessa = Put("Vessa", -6);
        // The result is checked because the test would prove nothing if the sleeper had never been
        // in the tent.
        Assert.True(vessa.Get<Snappable>()!.SetSnapPoint(tent.Object.FindBelow<SnapPoint>(), false));
        // Closing covers the sleeper and opening uncovers it. After this round its hands must
        // still refuse items.
        tent.Close();
        tent.Open();
        room.Run(1);
        var cup = room.Put("Cup", 6, -3);
        room.Drag(cup, vessa.Object.FindBelow<HoldPoint>()!.Object.Position.Flat());
        Assert.False(cup.IsBelow(vessa.Object));
    }

    [Fact]
    public void A_teddy_that_makes_room_for_a_sleeper_is_drawn_in_front_of_the_tent()
    {
        var tent = room.Put("Tent", 3, -4);
        tent.Get<Door>()!.Open();
        var teddy = room.Put("Teddy", -2, -4);
        // The order matters: the teddy takes the sleeping place first, and Vessa then has to push
        // it out.
        foreach (var sleeper in (SceneObject[])[teddy, Put("Vessa", -4).Object])
        {
            room.Drag(sleeper, tent.FindBelow<SnapPoint>()!.Object.Position.Flat());
            room.Run(1.5);
        }
        // Without a parent the teddy is no longer part of the tent, so its sprites must have left
        // the layer of the tent as well.
        Assert.Null(teddy.Parent);
        Assert.All(teddy.AllBelow<Sprite>(), static sprite => Assert.Equal(World.ForegroundSortingLayer, sprite.Layer));
    }

    [Fact]
    public void Whatever_leaves_moving_shelves_is_drawn_outside_their_window()
    {
        var lift = room.Put("ShelfLift", 4, -4);
        var baby = Put("Baby", -2).Object;
        PutOnMovingShelf(baby);
        for (var call = 0; call < 2; call++) // sends the character away, and back into the room
        {
            Scenes.First<CharacterSpawner>()!.ShowOrHideCharacter("Baby", dragOnSpawning: false, shouldPlaySpawnAnimation: false);
            room.Run(2);
        }
        var duck = room.Put("Duck", -5, -4);
        PutOnMovingShelf(duck);
        // The duck leaves by being dropped and the baby by being called away, which are two
        // different ways out of the shelves.
        HeldItems.DropAll(lift);
        lift.Active = false;
        // A sprite that still interacted with masks would be cut off by the window although its
        // item is outside.
        Assert.All(
            baby.AllBelow<Sprite>().Concat(duck.AllBelow<Sprite>()), static sprite => Assert.Equal(MaskInteraction.None, sprite.Masks));

        void PutOnMovingShelf(SceneObject item)
        {
            // Closed shelves are out of reach, so the item goes to the lowest of the open ones.
            var visibleShelves = lift.AllBelow<MovableShelf>().FindAll(static shelf => !shelf.IsClosed);
            var lowest = visibleShelves.MinBy(static shelf => shelf.Object.Position.Y)!;
            room.Drag(item, lowest.Get<Surface>()!.Collider.Center + new Vector2(0, 0.2f));
            room.Run(1.5);
            // Moving the shelves with the item on them puts it into the state that leaving has to
            // undo.
            lift.Get<MovableShelves>()!.MoveUp();
            room.Run(1.5);
            // This confirms that the item travelled with the shelf and didn't fall off, before the
            // test goes on.
            Assert.True(item.IsBelow(lift));
        }
    }

    [Fact]
    public void A_lamp_turned_off_on_moving_shelves_shines_outside_their_window_later()
    {
        var lift = room.Put("ShelfLift", 4, -4);
        var lamp = room.Put("NightLamp", -2, -4);
        room.Drag(lamp, lift.FindBelow<MovableShelf>()!.Get<Surface>()!.Collider.Center + new Vector2(0, 0.2f));
        room.Run(1.5);
        lift.Get<MovableShelves>()!.MoveDown();
        room.Run(1.5);
        // The lamp is switched on the shelf and again outside. Its sprites must be unmasked even
        // if they were switched off while it was carried out.
        lamp.Get<Tappable>()!.Tap();
        room.Drag(lamp, new Vector2(-2, -3));
        lamp.Get<Tappable>()!.Tap();
        Assert.All(lamp.AllBelow<Sprite>(), static sprite => Assert.Equal(MaskInteraction.None, sprite.Masks));
    }

    [Fact]
    public void A_bag_is_thrown_away_only_after_the_baby_was_taken_out()
    {
        var bin = room.Put("Bin", 4, -3);
        bin.LocalScale *= 1.6f; // wide enough for a bag
        var bag = room.Put("ShoppingBag", -2, -4);
        var baby = Put("Baby", 0.5f).Object;
        room.Drag(baby, bag.FindBelow<Surface>()!.Collider.Center + new Vector2(0, 0.6f));
        room.Run(1.5);
        Assert.True(baby.IsBelow(bag));
        // The bag lands in the bin with the baby still inside, which must keep both from being
        // thrown away.
        room.Drag(bag, bin.Get<Box>()!.Center + new Vector2(0, 0.5f));
        room.Run(2);
        Assert.False(bag.IsDestroyed);
        room.Drag(baby, new Vector2(-4, -4));
        // The bag isn't touched again. It must disappear by itself once the baby is out.
        room.Run(1);
        Assert.Equal((true, false), (bag.IsDestroyed, baby.IsDestroyed));
    }

    [Fact]
    public void A_radio_continues_to_play_when_it_is_carried()
    {
        var radio = room.Put("Radio", 0, -4);
        radio.Get<Tappable>()!.Tap();
        room.Drag(radio, new Vector2(-4, -4));
        room.Run(1);
        // The loop must still play after the drag. The pattern also passes over sources that have
        // no sound.
        Assert.Contains(Scenes.All<SoundSource>(), static source => source is { IsPlaying: true, Sound.Name: "reaction-radio-loop" });
    }

    [Fact]
    public void Running_water_in_the_bath_is_still_heard_after_the_foam_was_tapped()
    {
        var bath = room.Put("Bathtub", 0, -4);
        bath.Child("Taps")!.Get<Tappable>()!.Tap();
        // The taps are a child with a Tappable of their own. Tapping the bath itself must not stop
        // the sound that they started.
        bath.Get<Tappable>()!.Tap();
        room.Run(1);
        Assert.Contains(Scenes.All<SoundSource>(), static source => source is { IsPlaying: true, Sound.Name: "reaction-tap-water-loop" });
    }

    [Theory]
    [InlineData("AppleCrate", 1u)]
    [InlineData("PresentCube", 0u)]
    public void A_crate_but_no_present_replaces_an_item_that_a_character_took_to_another_place(string template, uint itemsLeft)
    {
        var generator = room.Put(template, 4, -3).FindBelow<Generator>()!;
        // Taking out as many items as the generator allows uses it up, so any item left after the
        // restart must be a replacement.
        for (var item = 0; item < generator.MaxObjsGenerated; item++) generator.Generate();
        room.Run(1.5);
        // The object that was put into the room can be among the generated ones, so it is excluded
        // by its name.
        var taken = Scenes.All<Generated>().First(item => item.Name != template);
        taken.Get<Snappable>()!.SetSnapPoint(Put("Vessa", -4).Object.FindBelow<HoldPoint>(), false);
        // Vessa leaves for another place with the item in her hand, and this state is what the
        // restart saves.
        Scenes.First<CharacterSpawner>()!.ShowOrHideCharacter("Vessa", dragOnSpawning: false, shouldPlaySpawnAnimation: false);
        room.Restart();
        // The crate counts the missing item as one left to hand out, while the present stays
        // empty. The generator is looked up again since the earlier one belongs to the game before
        // the restart.
        Assert.Equal(itemsLeft, Scenes.Named(template)!.FindBelow<Generator>()!.SerializeData().numLeft);
    }

    [Fact]
    public void A_character_saved_while_falling_in_front_of_a_closed_theatre_is_not_drawn_behind_it()
    {
        room.Put("PuppetTheatre", 0, -3);
        room.Drag(Put("Baby", -4).Object, new Vector2(0, -1));
        // Drag runs a single frame after the release, so the baby is still in the air when the
        // game is saved.
        room.Restart();
        room.Run(1);
        var baby = Scenes.Named("Baby")!;
        // The baby must have gone on falling after loading; otherwise its layer would say nothing
        // about the landing.
        Assert.True(baby.Position.Y < -3);
        Assert.Equal(World.ForegroundSortingLayer, baby.Get<SortingGroup>()!.Layer);
    }

    [Fact]
    public void A_character_on_a_shelf_beside_a_closing_theatre_is_not_drawn_behind_the_curtain()
    {
        var theatre = room.Put("PuppetTheatre", 0, -3);
        room.Put("CubeShelf", 3, -3.5f);
        var mom = Put("Mom", -4);
        // Mom is dropped between theatre and shelf, near enough to the theatre to be mistaken for
        // somebody in it.
        room.Drag(mom.Object, new Vector2(2, 0.2f));
        room.Run(1.5);
        // This makes sure that she stands on the shelf, since inside the theatre the curtain
        // should hide her.
        Assert.Equal("CubeShelf", mom.Get<Draggable>()!.LandedSurface?.FindAbove<Base>()?.Name);
        theatre.Get<Cupboard>()!.Close();
        Assert.Equal(World.ForegroundSortingLayer, mom.Get<SortingGroup>()!.Layer);
    }

    [Fact]
    public void A_toy_that_falls_into_a_theatre_while_the_curtain_closes_is_drawn_behind_the_curtain()
    {
        var theatre = room.Put("PuppetTheatre", 0, -3);
        theatre.Get<Cupboard>()!.Open();
        var teddy = room.Put("Teddy", -4, -4);
        // The teddy is let go one unit above the stage, so it is still falling when the curtain
        // closes a moment later.
        room.Drag(teddy, theatre.FindBelow<Surface>()!.Collider.Center + new Vector2(0, 1));
        room.Run(0.1);
        theatre.Get<Cupboard>()!.Close();
        room.Run(1.5);
        Assert.True(teddy.IsBelow(theatre));
        // Each sprite must be on the background layer, even though the teddy landed after the
        // closing had begun.
        Assert.All(teddy.AllBelow<Sprite>(), static sprite => Assert.Equal(World.StaticBGSortingLayer, sprite.Layer));
    }

    [Fact]
    public void A_character_lifted_out_of_bed_is_centred_on_the_finger()
    {
        var vessa = Put("Vessa", 0);
        vessa.Get<Snappable>()!.SetSnapPoint(room.Put("Bed", -4, -4).FindBelow<SnapPoint>()!, false);
        room.Play("wait 1, press Vessa, wait 0.1, move 2 1, wait 0.3");
        // Lying down turns the character, so the grip at the first touch says little about the
        // upright pose. The centre has to be within 0.1 units of the finger instead.
        Assert.Equal(new Vector2(2, 1), vessa.Get<Box>()!.Center, (one, other) => Vector2.Distance(one, other) < 0.1f);
    }

    [Fact]
    public void An_item_dropped_on_a_sleeper_does_not_land_behind_its_head()
    {
        var vessa = Put("Vessa", 0);
        vessa.Get<Snappable>()!.SetSnapPoint(room.Put("Bed", -4, -4).FindBelow<SnapPoint>()!, false);
        var cup = room.Put("Cup", 4, -3);
        room.Drag(cup, vessa.Object.FindBelow<Mouth>()!.Object.Position.Flat());
        room.Run(1);
        // The cup must fall to the floor. If the mattress or pillow caught it, it would lie hidden
        // behind the head.
        Assert.IsType<Floor>(cup.Get<Draggable>()!.LandedSurface);
    }

    [Fact]
    public void An_item_dropped_in_front_of_a_character_that_stands_on_a_mattress_stays_there()
    {
        var bed = room.Put("Bed", 0, -3);
        // Mom occupies the snap point of the bed, so that Vessa can stand on the mattress itself.
        Put("Mom", 4).Get<Snappable>()!.SetSnapPoint(bed.FindBelow<SnapPoint>()!, false);
        var mattress = bed.Child("Mattress")!.Get<Surface>()!;
        var corner = new Vector2(mattress.GetLeftEdge(), mattress.GetTopEdge());
        var (vessa, ball) = (Put("Vessa", -5).Object, room.Put("Ball", 4, -4));
        room.Drag(vessa, corner + new Vector2(0.5f, 0.5f));
        room.Run(1.5);
        // The ball is dropped at the corner, 0.4 units to the left of where Vessa was dropped, so
        // the two overlap.
        room.Drag(ball, corner + new Vector2(0.1f, 0));
        room.Run(1.5);
        // Both must rest on the mattress: the ball may neither fall past Vessa nor change what she
        // stands on.
        Assert.Equal((mattress, mattress), (vessa.Get<Draggable>()!.LandedSurface, ball.Get<Draggable>()!.LandedSurface));
    }

    [Fact]
    public void An_item_stays_on_the_free_pillow_of_a_double_bed()
    {
        var bed = room.Put("DoubleBed", 0, -3);
        // The far pillow is chosen by name, since the first snap point found could be the other
        // one.
        Put("Mom", 4).Get<Snappable>()!.SetSnapPoint(bed.Child("FarPillow")!.Get<SnapPoint>()!, false);
        var mattress = bed.Child("Mattress")!.Get<Surface>()!;
        var ball = room.Put("Ball", 4, -4);
        room.Drag(ball, new Vector2(mattress.Collider.Center.X, mattress.GetTopEdge() + 0.5f));
        room.Run(1.5);
        Assert.Equal(mattress, ball.Get<Draggable>()!.LandedSurface);
    }

    [Fact]
    public void A_character_that_lies_down_keeps_an_item_in_its_hand()
    {
        var mom = Put("Mom", 0);
        // The cup is given before she lies down, so the hold point has to follow the hand into the
        // new pose.
        var cup = GiveCup(mom);
        mom.Get<Snappable>()!.SetSnapPoint(room.Put("SunLounger", 4, -4).FindBelow<SnapPoint>()!, false);
        room.Run(3);
        var hand = cup.Parent!;
        // The cup hangs on the hold point, whose parent carries the picture of the hand. The point
        // must lie within that picture, or the cup would float beside the hand.
        Assert.True(hand.Parent!.Get<Sprite>()!.Bounds.Contains(hand.Position.Flat()));
    }

    [Fact]
    public void A_cup_moves_smoothly_to_the_mouth_in_bed()
    {
        var mom = Put("Mom", 0);
        mom.Get<Snappable>()!.SetSnapPoint(room.Put("SunLounger", 4, -4).FindBelow<SnapPoint>()!, false);
        // She must have finished lying down first, as that movement would otherwise count as
        // movement of the cup.
        room.Run(2);
        var cup = GiveCup(mom);
        room.Run(0.5);
        Assert.InRange(FindLongestStep(cup), 0.1f, 0.8f);
    }

    [Fact]
    public void A_character_that_sleeps_with_an_item_does_not_look_around()
    {
        var mom = Put("Mom", 0);
        GiveCup(mom);
        mom.Get<Snappable>()!.SetSnapPoint(room.Put("SunLounger", 4, -4).FindBelow<SnapPoint>()!, false);
        var face = mom.Object.Child("Main/neck/head/face")!;
        // The wait lets her fall asleep before the face is watched.
        room.Run(12);
        for (var frame = 0; frame < 500; frame++)
        {
            room.RunFrame();
            // The position is converted to the space of the head, so neither the lying pose nor
            // breathing counts, but merely the face moving sideways on the head.
            Assert.InRange(Vector2.Transform(face.Position.Flat(), face.Parent!.FromWorld).X, -0.05f, 0.05f);
        }
    }

    [Theory]
    [InlineData("Pouffe")]
    [InlineData("SunLounger")]
    public void Food_stays_at_the_mouth_while_it_is_eaten(string furniture)
    {
        var mom = Put("Mom", 0);
        mom.Get<Snappable>()!.SetSnapPoint(room.Put(furniture, 4, -4).FindBelow<SnapPoint>()!, false);
        var pancakes = room.Put("Pancakes", -4, -3);
        // The mouth is kept as an object and not as a position, because eating moves the head and
        // the check below needs its place at that time.
        var mouth = mom.Object.FindBelow<Mouth>()!.Object;
        room.Drag(pancakes, mouth.Position.Flat());
        room.Run(0.5);
        Assert.InRange(Vector2.Distance(pancakes.Child("Main")!.Get<Sprite>()!.Bounds.Center, mouth.Position.Flat()), 0, 0.15f);
    }

    [Fact]
    public void Food_that_already_lies_at_the_mouth_is_eaten_only_after_a_drag()
    {
        var mom = Put("Mom", 0);
        var apple = room.Put("Apple", -4, -3);
        var mouth = mom.Object.FindBelow<Mouth>()!.Object.Position.Flat();
        // Setting the position puts the apple at the mouth without a drag or a drop. Its depth is
        // kept.
        apple.Position = new Vector3(mouth, apple.Position.Z);
        room.Run(4);
        Assert.False(apple.IsDestroyed);
        // The new place is about 0.18 units from the mouth, so it is the drop and not a better
        // position that starts the meal.
        room.Drag(apple, mouth + new Vector2(0.15f, -0.1f));
        room.Run(3);
        Assert.True(apple.IsDestroyed);
    }

    [Fact]
    public void Food_falls_if_the_character_cannot_eat()
    {
        var mom = Put("Mom", 0);
        var apple = room.Put("Apple", -4, -3);
        var mouth = mom.Object.FindBelow<Mouth>()!.Object.Position.Flat();
        mom.MarkAsCannotConsumeEdibles();
        room.Drag(apple, mouth);
        room.Run(2);
        // The refused apple must have dropped well below the mouth instead of hanging there.
        Assert.True(apple.Position.Y < -2);
        room.Drag(mom.Object, new Vector2(1, 1)); // being carried lets the character eat again
        room.Run(3);
        // The mouth is located again because Mom has been carried elsewhere.
        room.Drag(apple, mom.Object.FindBelow<Mouth>()!.Object.Position.Flat());
        room.Run(3);
        Assert.True(apple.IsDestroyed);
    }

    [Fact]
    public void A_character_greets_one_of_its_neighbours_and_all_greet_back()
    {
        var ann = Put("Ann", -4);
        var ben = Put("Ben", 1);
        var cleo = Put("Cleo", 2.5f);
        // Dropped here, Ann is 3 units from Ben and 4.5 from Cleo, and both are near enough to
        // respond.
        room.Drag(ann.Object, new Vector2(-2, 0));
        room.Run(1.5);
        Assert.Equal([DuplicateGreeting], room.Problems);
        // One entry means that Ann greeted a single neighbour, although two were near.
        Assert.Equal(["HugFriend"], ReadDiary(ann));
        Assert.Equal(["WaveFriend"], ReadDiary(ben));
        Assert.Equal(["WaveFriend"], ReadDiary(cleo));
    }

    [Fact]
    public void A_character_introduces_itself_once_and_then_sings_all_songs_in_turn()
    {
        var ann = Put("Ann", 0);
        var mic = room.Put("Microphone", 4, -3).Get<Mic>()!;
        string[] songs = ["MicDialogue1", "MicDialogue2", "MicDialogue3"];
        // The first use of the microphone yields the introduction, which must not come up again in
        // any later call.
        Assert.Equal(["Introduction"], Sing(1));
        // Three uses must bring three different songs. Sing sorts the lines, so the order in which
        // they were sung doesn't matter.
        Assert.Equal(songs, Sing(3));
        Assert.Equal(songs, Sing(3));
        room.Restart();
        ann = CharacterList.GetCharacterByName("Ann")!;
        mic = Scenes.First<Mic>()!;
        // After the restart no introduction may appear, so the character must remember that it has
        // given one.
        Assert.Equal(songs, Sing(3));

        IEnumerable<string> Sing(int times)
        {
            // Clearing leaves just the lines of this call in the diary.
            ann.Get<Diary>()!.Clear();
            for (var i = 0; i < times; i++)
            {
                ann.InteractWithMic(mic, shouldSnapToMic: false);
                room.Run(0.1);
            }
            // Order is evaluated when the assertion reads it, which happens before the next call
            // clears the same list.
            return ReadDiary(ann).Order();
        }
    }

    [Fact]
    public void A_microphone_is_still_taken_by_its_singer_after_a_restart()
    {
        room.Put("MicStand", 0, -4);
        // Mom is dropped beside the stand and takes the microphone by herself.
        room.Drag(Put("Mom", 5).Object, new Vector2(0.5f, -3.5f));
        room.Run(2);
        room.Restart();
        var stand = Scenes.Named("MicStand")!.Get<Mic>()!;
        // The stand must be taken right after loading, without Mom being moved again.
        Assert.False(stand.IsAvailable);
        room.Drag(CharacterList.GetCharacterByName("Mom")!.Object, new Vector2(5, -3));
        room.Run(2);
        // It becomes free when she leaves, which shows that the loaded stand also knows who its
        // singer is.
        Assert.True(stand.IsAvailable);
    }

    [Fact]
    public void Characters_near_a_held_microphone_stay_where_they_are_dropped()
    {
        var ann = Put("Ann", -3);
        var ben = Put("Ben", 3);
        // Ann holds the microphone from here on, and both characters are then dropped close to it.
        room.Drag(room.Put("Microphone", 0, -3), ann.Object.FindBelow<HoldPoint>()!.Object.Position.Flat());
        room.Drag(ann.Object, new Vector2(-2, -3));
        room.Drag(ben.Object, new Vector2(-1, -3));
        room.Run(2);
        // Rounding allows for small shifts on landing, but a character drawn to the microphone or
        // left on another level would fail.
        Assert.Equal((-3, -3), (MathF.Round(ann.Object.Position.Y), MathF.Round(ben.Object.Position.Y)));
    }

    [Theory]
    [InlineData("Ann", "Ben", 4, true)] // the larger of the two radii counts
    [InlineData("Ben", "Ann", 4, true)]
    [InlineData("Ann", "Cleo", 5.01f, false)]
    public void Two_characters_are_near_within_the_larger_of_their_radii(string one, string other, float distance, bool areNear)
    {
        var first = Put(one, -2);
        var second = Put(other, -2 + distance);
        // The same pair is checked through both lookups, which have to agree about who is near.
        Assert.Equal(areNear ? second : null, CharacterList.FindNearbyCharacter(first));
        Assert.Equal(areNear, CharacterList.FindAllNearbyCharacters(first).Contains(second));
        second.Object.Active = false;
        // A hidden character must not be found as a neighbour, however close it is.
        Assert.Null(CharacterList.FindNearbyCharacter(first));
        Assert.Contains(second, CharacterList.AllCharacters); // what a hidden character holds is still saved
    }

    [Fact]
    public void A_character_fidgets_only_while_its_hands_are_empty()
    {
        var fidget = Put("Fidget", 0);
        // Put already ran the room while the character settled, so the first fidgeting is in the
        // diary by now.
        Assert.Contains(ReadDiary(fidget), static line => line.StartsWith("IdleSecondary", StringComparison.Ordinal));
        var cup = GiveCup(fidget);
        // The earlier lines are removed so that the next check sees just what happens with the cup
        // in hand.
        fidget.Get<Diary>()!.Clear();
        room.Run(5);
        Assert.DoesNotContain(ReadDiary(fidget), static line => line.StartsWith("IdleSecondary", StringComparison.Ordinal));
        room.Drag(cup, new Vector2(-4, -3));
        room.Run(2);
        // The diary had no such line while the cup was held, so any found now were written after
        // it was taken away.
        Assert.Contains(ReadDiary(fidget), static line => line.StartsWith("IdleSecondary", StringComparison.Ordinal));
    }

    [Fact]
    public void A_character_that_holds_an_item_still_looks_around()
    {
        var vessa = Put("Vessa", 0);
        var face = vessa.Object.Child("Main/neck/head/face")!;
        GiveCup(vessa);
        room.Run(3);
        // The face has to turn clearly to one side and then to the other. A constant offset would
        // satisfy one of these waits at most.
        room.RunUntil(() => GetFaceOffset() < -0.05f);
        room.RunUntil(() => GetFaceOffset() > 0.05f);

        float GetFaceOffset() => face.Position.X - face.Parent!.Position.X;
    }

    /// <summary>Each of the items makes the character look around, sometimes both at the same time.</summary>
    [Fact]
    public void The_face_of_a_character_with_two_items_stays_on_its_head()
    {
        var vessa = Put("Vessa", 0);
        var face = vessa.Object.Child("Main/neck/head/face")!;
        foreach (var hand in vessa.Object.AllBelow<HoldPoint>()) room.Put("Cup", -4, -3).Get<Snappable>()!.SetSnapPoint(hand, false);
        // At 30 frames a second this is about 200 seconds, long enough for the movements of both
        // items to coincide.
        for (var frame = 0; frame < 6000; frame++)
        {
            room.RunFrame();
            // Measured in the space of the head, the two movements together may shift the face by
            // 0.12 units at most.
            Assert.InRange(Vector2.Transform(face.Position.Flat(), face.Parent!.FromWorld).X, -0.12f, 0.12f);
        }
    }

    [Theory]
    [InlineData("GreetFriend")]
    [InlineData("OnWearHat")]
    public void A_character_in_bed_is_calm_again_after_a_reaction(string reaction)
    {
        var animator = Put("Vessa", 0).Get<Animator>()!;
        // The trigger puts the animator into the lying state directly, so no bed is needed.
        animator.SetTrigger("OnLie");
        room.Run(0.5);
        animator.SetTrigger(reaction);
        // The reaction gets time to end. The idle trigger after it is answered with "Hush" if the
        // character has returned to its calm state in bed.
        room.Run(4);
        animator.SetTrigger("IdleSecondary3");
        room.Run(0.1);
        Assert.True(animator.IsIn("Hush"));
    }

    [Fact]
    public void A_character_in_bed_stays_there_when_it_is_tapped_several_times()
    {
        var animator = Put("Vessa", 0).Get<Animator>()!;
        animator.SetTrigger("OnLie");
        for (var i = 0; i < 8; i++)
        {
            // The taps come while the reaction to the one before may still be running, which is
            // where the character could get up by mistake.
            room.Run(0.5);
            animator.Get<Tappable>()!.Tap();
        }
        room.Run(0.1);
        Assert.True(animator.IsIn("WaveInBed"));
    }

    [Fact]
    public void Idle_animations_cut_no_greeting_short()
    {
        var animator = Put("Vessa", 0).Get<Animator>()!;
        animator.SetTrigger("WaveFriend");
        room.Run(0.5);
        // The idle trigger arrives in the middle of the wave and must not end it.
        animator.SetTrigger("IdleSecondary1");
        room.Run(0.5);
        Assert.True(animator.IsIn("Wave"));
    }

    [Fact]
    public void A_character_resumes_its_animations_after_being_hidden()
    {
        Put("Fidget", 0);
        room.Restart();
        var fidget = CharacterList.GetCharacterByName("Fidget")!;
        room.Run(2);
        Assert.Contains(ReadDiary(fidget), static line => line.StartsWith("IdleSecondary", StringComparison.Ordinal));
        var cup = GiveCup(fidget);
        room.Run(0.5);
        fidget.Object.Active = false;
        room.Run(0.5);
        // The diary is cleared while the character is hidden, so the next check sees just what
        // happens when it appears again.
        fidget.Get<Diary>()!.Clear();
        fidget.Object.Active = true;
        room.Run(0.5);
        // The one expected line shows that the character resumes holding the cup, with no
        // fidgeting in between.
        Assert.Equal(["Hold Object Left"], ReadDiary(fidget));
        room.Drag(cup, new Vector2(-4, -3));
        room.Run(3);
        Assert.Contains(ReadDiary(fidget), static line => line.StartsWith("IdleSecondary", StringComparison.Ordinal));
    }

    [Fact]
    public void The_carpet_moves_only_characters_that_stand_completely_on_it()
    {
        var carpet = room.Put("Carpet", 2, -4);
        var onCarpet = Put("Vessa", 2);
        var partlyOnCarpet = Put("Ro", 4);
        var besideCarpet = Put("Ava", -3);
        carpet.Get<MoveOverlappingCharacters>()!.MoveToTransform();
        // Vessa goes from 2 to -4, while Ro at 4 and Ava at -3 stay where they are. Rounding
        // allows for small shifts on landing.
        Assert.Equal(
            [-4f, 4f, -3f],
            new[] { onCarpet, partlyOnCarpet, besideCarpet }.Select(static person => MathF.Round(person.Object.Position.X)));
        carpet.Get<MoveOverlappingCharacters>()!.MoveToTransform(); // the carpet no longer knows its passengers
        Assert.Equal(-4, MathF.Round(onCarpet.Object.Position.X));
    }

    [Fact]
    public void The_carpet_takes_a_character_along_that_stood_too_far_outside_the_first_time()
    {
        var carpet = room.Put("Carpet", 2, -4);
        var ro = Put("Ro", 4);
        carpet.Get<MoveOverlappingCharacters>()!.MoveToTransform();
        // Ro is dropped where Vessa was in the test above, after a first ride that left him
        // behind. That refusal must not be remembered.
        room.Drag(ro.Object, new Vector2(2, -3.5f));
        room.Run(1);
        carpet.Get<MoveOverlappingCharacters>()!.MoveToTransform();
        Assert.Equal(-4, MathF.Round(ro.Object.Position.X));
    }

    [Fact]
    public void The_carpet_leaves_items_in_a_basket_that_stays_behind()
    {
        var carpet = room.Put("Carpet", 2, -4);
        var basket = room.Put("PicnicBasket", 4, -4);
        var cup = room.Put("Cup", 0, -4);
        room.Drag(cup, new Vector2(3.7f, -3));
        room.Run(1);
        // The cup must be in the basket, or the test would be about a loose item on the carpet.
        Assert.True(cup.IsBelow(basket));
        carpet.Get<MoveOverlappingCharacters>()!.MoveToTransform();
        // The basket isn't completely on the carpet and stays, and the carpet must not pull the
        // cup out of it.
        Assert.True(cup.IsBelow(basket));
        foreach (var x in new[] { 12, 2 }) // the basket has to leave the carpet and come back before it is taken along
        {
            basket.Position = new Vector3(x, -4, 0);
            // The room has to run at each place for the carpet to notice that the basket has left
            // or arrived.
            room.Run(0.1);
        }
        carpet.Get<MoveOverlappingCharacters>()!.MoveToTransform();
        // A negative position shows that the basket was moved this time, with the cup still in it.
        Assert.True(cup.IsBelow(basket) && basket.Position.X < 0);
    }

    [Fact]
    public void The_last_added_list_decides_how_a_character_reacts_to_an_item()
    {
        var interactions = new ObjectInteractionData();
        interactions.AddInteractionFor(new AssetList
        {
            dataArray = [new AssetListData { name = "Spider", babyInteractions = "Scary", momInteractions = "Scary" }]
        });
        interactions.AddInteractionFor(new AssetList
        {
            dataArray = [new AssetListData { name = "Spider", babyInteractions = "Funny", momInteractions = " " }]
        });
        // For Baby the later "Funny" replaces "Scary". For Mom the later entry is blank and leaves
        // "Scary" in force. Neither list has an entry for Ann, so she gets null.
        Assert.Equal(
            ["Funny", "Scary", null],
            new[] { "Baby", "Mom", "Ann" }.Select(name => interactions.GetTrigger(Put(name, 0), "Spider")));
        // The lists don't name Pip, who therefore reacts like other toddlers.
        Assert.Equal("Funny", interactions.GetTrigger(Put("Pip", 2), "Spider"));
    }

    [Fact]
    public void Food_being_eaten_is_removed_when_the_character_is_hidden()
    {
        var mom = Put("Mom", 0);
        var apple = room.Put("Apple", -4, -3);
        room.Drag(apple, mom.Object.FindBelow<Mouth>()!.Object.Position.Flat());
        // The meal has begun but isn't over when Mom is hidden, so its normal end can't remove the
        // apple.
        room.Run(0.5);
        mom.Object.Active = false;
        room.Run(0.1);
        Assert.True(apple.IsDestroyed);
    }

    [Fact]
    public void Characters_keep_held_items_worn_items_and_seats_after_a_restart()
    {
        var mom = Put("Mom", 0);
        var baby = Put("Baby", -3);
        var hands = mom.Object.AllBelow<HoldPoint>();
        room.Drag(room.Put("Plate", 3, -4), hands[1].Object.Position.Flat());
        // The apple goes onto the plate in the hand, which tests an item on a held item. The plate
        // is found through the hand, since it moved there with the line above.
        room.Drag(room.Put("Apple", 4, -4), hands[1].CurrentSnappables[0].Object.Position.Flat() + new Vector2(0, 0.3f));
        room.Drag(room.Put("Cup", 4, -4), hands[0].Object.Position.Flat());
        room.Drag(room.Put("Crown", 4, -4), FindWearPoint("Hat", baby.Object).Position.Flat());
        room.Drag(baby.Object, Scenes.All<SnapPoint>().First(static point => point.Object.Name == "Seat").Object.Position.Flat());
        room.Run(2);
        var before = GetHeldItems();
        // Plate, apple, cup, crown and the seated baby make five. The count guards against a drop
        // that missed, as the comparison below would pass without that item.
        Assert.Equal(5, before.Length);
        // The second restart saves a room that was itself loaded, which can reveal what loading
        // left incomplete.
        for (var restart = 0; restart < 2; restart++)
        {
            room.Restart();
            Assert.Equal(before, GetHeldItems());
        }
        Assert.All(room.Problems, static line => Assert.Equal(DuplicateGreeting, line));
    }

    /// <summary>
    /// Items that nothing holds give null and are dropped by OfType. Sorting makes the result
    /// independent of the order of objects in the scene, which may change with a restart.
    /// </summary>
    private static string[] GetHeldItems() => [.. Scenes.All<Snappable>().Select(DescribeHolder).OfType<string>().Order()];

    /// <summary>
    /// The snap point is tried first, because a snapped item has a parent as well. The second case
    /// covers items that merely lie on or in something.
    /// </summary>
    private static string? DescribeHolder(Snappable item) => item switch
    {
        { CurrentSnapPoint: { } point } => $"{item.GetName()} on {point.Object.Name} of {point.FindAbove<Base>()!.GetName()}",
        { Object.Parent: { } below } => $"{item.GetName()} on {below.FindAbove<Base>()?.GetName()}",
        _ => null,
    };

    /// <summary>
    /// This is the diary's own list and not a copy, so a result kept by the caller changes with
    /// later lines and with Clear.
    /// </summary>
    private static IReadOnlyList<string> ReadDiary(Character person) => person.Get<Diary>()!.Lines;

    /// <summary>
    /// The person must have a wear point of this name. Otherwise Find returns null and the test
    /// fails here.
    /// </summary>
    private static SceneObject FindWearPoint(string wearable, SceneObject person) =>
        person.AllBelow<WearPoint>().Find(point => point.GetName() == wearable)!.Object;

    /// <summary>Puts a cup into a character's hand, even during an animation.</summary>
    private SceneObject GiveCup(Character person)
    {
        // The cup first falls to the floor at the side, which takes 1.5 seconds of play, and then
        // goes to the first hold point found.
        var cup = room.Put("Cup", -4, -3);
        cup.Get<Snappable>()!.SetSnapPoint(person.Object.FindBelow<HoldPoint>(), false);
        return cup;
    }

    /// <summary>Returns the longest distance that an item moves in one frame during the next four seconds.</summary>
    private float FindLongestStep(SceneObject item)
    {
        var longestStep = 0f;
        // 120 frames for four seconds means 30 frames a second, so a step of 0.5 units equals a
        // speed of 15 units a second.
        for (var frame = 0; frame < 120; frame++)
        {
            // Position is a value, so this keeps the old place while the item moves on.
            var before = item.Position;
            room.RunFrame();
            longestStep = MathF.Max(longestStep, Vector3.Distance(before, item.Position));
        }
        return longestStep;
    }

    /// <summary>
    /// Characters start at a height of -3 and have had 1.5 seconds to land when this returns. The
    /// template must have a Character, or the caller gets null.
    /// </summary>
    private Character Put(string name, float x) => room.Put(name, x, -3).Get<Character>()!;
}
