/*
 * Checks the game's content, partly by reading rooms as data and partly by playing them without a
 * window. The tests that cover all places take their names from the scene files on disk, so a new
 * scene file becomes a test case by itself; PlaceTester then handles the items and collects
 * failures for one assertion at the end. The other tests start a Playroom, wait for the room, put
 * or drag a few items, let game time pass and check where things ended up. Scenes, Assets and the
 * main camera are static, so they have to be read while the test's own game is open.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Engine.Platform;
using Engine.Storage;
using Game.Behaviours.Movement;
using Game.Characters;
using Game.Places.Saving;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Tests.Places;

/// <summary>Tests all places of the game and its packs, with every item in them.</summary>
public sealed class PlacesTests
{
    /// <summary>The scene in which players build their own places. It has no items at first.</summary>
    private const string EmptyPlace = "Serialized_DIY_Scene";

    /// <summary>
    /// The ordinal order doesn't depend on the file system or the culture. RandomVisitTests picks a
    /// place by its index in this list, so a seed leads to the same place only while the set of
    /// scenes stays the same. Each content folder needs a "scenes" folder, or GetFiles throws.
    /// </summary>
    public static TheoryData<string> All =>
    [
        .. Content.SelectMany(static folder => Directory.GetFiles(Path.Combine(folder, "scenes"), "Serialized_*.json"))
            .Select(file => Path.GetFileNameWithoutExtension(file)).Where(static place => place != EmptyPlace).Order(StringComparer.Ordinal)
    ];

    private static string[] Content => [Playroom.GameContent, .. BuiltInContent.Packs];

    [Theory]
    [MemberData(nameof(All))]
    public void Every_item_in_a_place_reacts_to_taps_and_can_be_carried(string place)
    {
        using var tester = new PlaceTester(place, Content);
        // Furniture is opened first so that the items inside can be reached. Tapping has to come
        // before carrying: CarryEverything notes that items were moved, and from then on an item
        // that lies under a movable one no longer counts as a failure.
        tester.OpenEverything();
        tester.TapEverything();
        tester.CarryEverything();
        // The failures are joined, so one run names all items that misbehave instead of stopping
        // at the first.
        Assert.True(tester.Failures.Count == 0, string.Join("\n", tester.Failures));
        // An item missing in the saved place would be taken for a new one.
        Assert.Empty(RoomPacker.PackAdditions(Room.Read(place)!, Scenes.First<GameSerializer>()!.CompileGameData(), [])
            .Select(static record => record.name));
    }

    [Theory]
    [MemberData(nameof(All))]
    public void Items_dropped_anywhere_in_a_place_stay_reachable(string place)
    {
        RandomGames.Play(few: 1, many: 50, seed =>
        {
            // Each seed gets a new tester, so that the mess of one game doesn't reach the next.
            // The seed decides which items are carried and how far, and is part of the message so
            // that a failing game can be repeated.
            using var tester = new PlaceTester(place, Content);
            tester.OpenEverything();
            tester.DropItemsAnywhere(80, seed);
            Assert.True(tester.Failures.Count == 0, $"Game {seed}:\n{string.Join('\n', tester.Failures)}");
        });
    }

    [Fact]
    public void New_furniture_does_not_duplicate_a_character_that_already_has_a_home()
    {
        using var home = new Playroom("Serialized_Bathroom", Content);
        var room = Room.Read("Serialized_Bathroom")!;
        var saved = RoomPacker.Pack(room);
        // The ids are collected before the bathtub is removed, so its old id is among them: the
        // bathtub that is added again must get a new one, too.
        var ids = saved.objects!.Select(static record => record.refData?.id).ToHashSet();
        saved.objects!.RemoveAll(static record => record.name == "Bathtub");
        // Leo is passed as the character that has a home already, and so must be missing from the
        // additions. The comparison also covers order and number, hence the two ducklings.
        var additions = RoomPacker.PackAdditions(room, saved, ["Leo"]);
        Assert.Equal(["Bathtub", "DuckMum", "Duckling", "Duckling", "ToyBoat"], additions.Select(static record => record.name));
        Assert.DoesNotContain(additions, record => ids.Contains(record.refData?.id));
    }

    /// <summary>A character that lives in two places disappears from one of them when the player visits the other.</summary>
    [Fact]
    public void No_character_lives_in_two_places()
    {
        using var game = OpenContent();

        // The query is lazy and runs only inside the assertion, while the game is still open. Each
        // occurrence counts, so a character that is twice in the same place is reported as well.
        var characters = GetAllItems().Select(static item => item.Template)
            .Where(static template => Assets.Get<SceneObject>(template).Get<Character>() is not null);

        Assert.Empty(characters.GroupBy(static name => name).Where(static places => places.Count() > 1)
            .Select(static places => places.Key));
    }

    /// <summary>Content can put any item on a hook or a plate, even one that the player could take off but not put back.</summary>
    [Fact]
    public void Every_attached_item_fits_the_snap_point_that_holds_the_item()
    {
        using var game = OpenContent();

        // GetAllItems also returns nested items, so a plate inside a cupboard is checked as a
        // holder, too. The same pair may occur in many rooms, and is listed only once.
        var misfits =
            from holder in GetAllItems()
            from point in holder.Points
            where !Fits(point.Value.Template, holder.Template, point.Key)
            select $"{point.Value.Template} on {holder.Template}/{point.Key}";
        Assert.Empty(misfits.Distinct());

        // A holder without a point of that name, or whose point has no channel, doesn't match the
        // pattern and counts as a misfit. Inactive points are searched as well, since an item may
        // be attached to a part that is hidden in the template.
        static bool Fits(string item, string holder, string point) =>
            Assets.Get<SceneObject>(holder).AllBelow<SnapPoint>(inactiveToo: true)
                .Find(found => found.Object.Name == point) is { Channel: { } channel }
                && Assets.Get<SceneObject>(item).Get<Snappable>()!.Channels.Contains(channel);
    }

    /// <summary>
    /// The picnic begins with a fishing rod in Finn's hand. If he was in another place before, he already holds a rod from there.
    /// </summary>
    [Fact]
    public void An_item_meant_for_a_hand_that_is_already_full_is_put_within_reach()
    {
        const string Picnic = "Serialized_DIY_Picnic_Scene";
        using var picnic = new Playroom(Picnic, Content);
        picnic.WaitForRoom();
        picnic.Quit();
        // Only the file of this place is deleted. The next load therefore sets the picnic up anew,
        // with its own rod, while Finn still brings the one he held.
        File.Delete(DataFolder.Resolve("DIY_Picnic_Scene_gameData")); // as if Finn had got his rod elsewhere
        Scenes.Load(Picnic);
        picnic.RunFrame();
        picnic.WaitForRoom();

        var rods = Scenes.All<Snappable>().FindAll(static item => item.Name == "FishingRod");
        // Null sorts before any string, so in descending order the rod that no character holds
        // comes last.
        Assert.Equal(["Finn", null], rods.Select(static rod => rod.FindAbove<Character>()?.GetName()).OrderDescending());
        Assert.All(rods, static rod => Assert.InRange(rod.Object.Position.Y, World.MinBounds.Y, World.MaxBounds.Y));
    }

    /// <summary>Children take an item by its middle and move the finger to the hand.</summary>
    [Fact]
    public void Every_item_can_be_given_to_a_character()
    {
        // These are left out by name, whatever their channels say.
        string[] pushedItems = ["DollPram", "Trolley"];
        using var room = new Playroom(EmptyPlace, Content);
        room.WaitForRoom();
        var mom = room.Put("Mom", 0, -4);
        mom.Get<Animator>()!.Enabled = false; // the hand would move in joy over the previous item
        var hand = mom.FindBelow<HoldPoint>()!;
        // The filter has side effects: it copies, throws and destroys each item while string.Join
        // goes through the names. Going through the query twice would repeat all of that.
        var refused = Assets.GetKeys<SceneObject>().Except(pushedItems)
            .Where(name => Assets.Get<SceneObject>(name) is { Active: true } template && IsForHands(template) && !TryGive(template));
        Assert.Equal("", string.Join(", ", refused));

        // Comparing with true also turns away templates without a Snappable, for which the result
        // is null.
        bool IsForHands(SceneObject template) => template.Get<Snappable>()?.Channels.Contains(hand.Channel!) == true;

        // The result has to be read before the copy is destroyed, and the copy has to be destroyed
        // so that the hand is empty for the next item. The item is flung from its own position,
        // not from the point where it would fit the hand.
        bool TryGive(SceneObject template)
        {
            var item = template.Copy(new Vector3(-5, -4, 0));
            item.Get<Draggable>()!.Spawned();
            item.Get<Draggable>()!.Stabilize(unmute: false);
            room.Fling(item, hand.Object.Position.Flat());
            var isGiven = item.Get<Snappable>()!.CurrentSnapPoint is HoldPoint;
            item.Destroy();
            return isGiven;
        }
    }

    [Fact]
    public void A_tall_plant_hangs_from_the_leaf_at_which_it_was_taken()
    {
        using var room = new Playroom(EmptyPlace, Content);
        room.WaitForRoom();
        var plant = room.Put("OwnPlant", 0, -4);
        // The leaf is 3 above the plant's origin. The finger then moves only sideways, so the
        // height must stay at -4; a plant that jumped to the finger with its origin would end up
        // near -1.
        var leaf = plant.Position.Flat() + new Vector2(0, 3);
        room.Press(Camera.Main!.WorldToScreen(leaf));
        room.RunFrame();
        room.MoveTo(Camera.Main.WorldToScreen(leaf + Vector2.UnitX));
        room.Run(0.3);
        Assert.Equal(-4, plant.Position.Y, 0.01f);
    }

    /// <summary>Small toys lie near the upper edge of the basket. Further down, the cat would be behind them.</summary>
    [Fact]
    public void A_cat_dropped_into_a_full_basket_is_in_front_of_the_toys_there()
    {
        using var room = new Playroom(EmptyPlace, Content);
        room.WaitForRoom();
        var inBasket = room.Put("ToyBasket", 0, -3).Position.Flat() + new Vector2(0, 1);
        var frog = room.Put("Frog", 4, -4);
        var cat = room.Put("Cat", 7, -4);
        foreach (var toy in new[] { frog, cat })
        {
            // The frog goes in first, and both are dropped at the same spot, 1 above the basket's
            // origin. Each gets 1.5 seconds to land.
            room.Drag(toy, inBasket);
            room.Run(1.5);
        }
        Assert.Equal("ToyBasket", frog.FindAbove<Container>()?.Name);
        // A smaller Z is nearer to the viewer. The cat may be at most 0.01 in front of the frog,
        // which keeps it from leaving the basket's range of depth.
        Assert.InRange(cat.Position.Z, frog.Position.Z - 0.01f, frog.Position.Z);
    }

    [Theory]
    [InlineData("BallPit")]
    [InlineData("DeliveryCrate")]
    [InlineData("Hammock")]
    [InlineData("LaundryBasket")]
    [InlineData("SailingBoat")]
    [InlineData("UmbrellaStand")]
    public void An_item_dropped_just_below_furniture_is_drawn_in_front_of_it(string furniture)
    {
        using var room = new Playroom(EmptyPlace, Content);
        room.WaitForRoom();
        var piece = room.Put(furniture, 0, -4);
        var cup = room.Put("Cup", 5, -4);
        // The furniture stands at -4, so the cup is let go only 0.01 below it, where the order in
        // depth is easiest to get wrong.
        room.Drag(cup, new Vector2(0, -4.01f));
        room.Run(1.5);
        Assert.True(cup.Position.Z < piece.Position.Z);
    }

    [Theory]
    [InlineData("Cup", null)]
    [InlineData("Teddy", "KnightHelmet")]
    public void An_item_dropped_above_a_child_does_not_land_behind_its_hair_or_hat(string name, string? hat)
    {
        using var room = new Playroom(EmptyPlace, Content);
        room.WaitForRoom();
        var child = room.Put("Vessa", 0, -4.9f);
        // The hat is snapped on directly rather than dragged, which also frees the spot at 5, -4
        // for the item that is put there next.
        if (hat is not null) child.AllBelow<WearPoint>().Find(static point => point.Name == "hat")!.Snap(room.Put(hat, 5, -4).Get<Snappable>());
        var item = room.Put(name, 5, -4);
        room.Drag(item, new Vector2(0, 2));
        room.Run(1.5);
        Assert.True(item.Position.Z < child.Position.Z);
    }

    [Fact]
    public void A_plate_stays_on_a_table_above_the_head_of_a_child_in_front()
    {
        using var room = new Playroom(EmptyPlace, Content);
        room.WaitForRoom();
        var top = room.Put("KitchenTable", 0, -3).Child("Top")!.Get<Surface>()!;
        var child = room.Put("Vessa", 0, -4.9f);
        // The child is let go with its feet one body height below the table's edge, so the top of
        // its head is level with the table top. The plate, dropped 0.3 above that edge, could thus
        // land on either of them.
        room.Drag(child, new Vector2(0, top.GetTopEdge() - child.Get<Box>()!.Size.Y));
        room.Run(1.5);
        var plate = room.Put("Plate", 5, -4);
        room.Drag(plate, new Vector2(0, top.GetTopEdge() + 0.3f));
        room.Run(1.5);
        Assert.Equal(top, plate.Get<Draggable>()!.LandedSurface);
    }

    [Fact]
    public void A_helmet_can_be_taken_off_a_character_sitting_on_the_throne()
    {
        using var tower = new Playroom("Serialized_DIY_House_Tower", Content);
        tower.WaitForRoom();
        // The script moves only the helmet, so it relies on the place beginning with Smilla on the
        // throne. The first step makes sure that she really wears the helmet before it is taken
        // off.
        tower.Play("""
            drag KnightHelmet to Smilla/head, expect KnightHelmet on Smilla, wait 0.5
            drag KnightHelmet to -8 -4.6, expect KnightHelmet on Floor
            """);
    }

    /// <summary>Behind the throne, the character couldn't be picked up, because each touch reaches the throne.</summary>
    [Fact]
    public void A_character_brought_to_an_occupied_throne_stands_in_front_of_it()
    {
        using var tower = new Playroom("Serialized_DIY_House_Tower", Content);
        tower.WaitForRoom();
        // The second drag is the actual check: it works only if a touch reaches Emil and not the
        // throne. He is let go at -4.6 and falls to -5.
        tower.Play("drag Emil to Throne, wait 1.5, drag Emil to -8 -4.6, expect Emil at -8 -5");
    }

    /// <summary>In front of the present, the character would hide it.</summary>
    [Fact]
    public void A_character_can_stand_behind_a_present_and_look_over_it()
    {
        using var burrow = new Playroom("Serialized_DIY_House_Burrow", Content);
        burrow.WaitForRoom();
        // Nele is dropped above the present and must come to rest at -4.65, higher than the -4.9
        // where the present was let go, and so further back.
        burrow.Play("drag BurrowPresent to -3 -4.9, wait 1.5, drag Nele to -3 -3.7, expect Nele at -3 -4.65");
    }

    [Fact]
    public void The_moon_rocket_opens_only_when_it_has_landed()
    {
        using var moon = new Playroom("Serialized_Theme_Moon", Content);
        moon.WaitForRoom();
        // The first tap starts the flight. The second comes after 5.7 seconds, still in the air,
        // and must not open the rocket; the same tap two seconds later must. If the flight changes
        // in length, these waits have to stay on either side of the landing.
        moon.Play("""
            tap MoonRocket/Nose, wait 5.7, tap MoonRocket/Main/Closed, wait 0.2, expect gone MoonRocket/Opened
            wait 2, tap MoonRocket/Main/Closed, expect visible MoonRocket/Opened
            """);
    }

    [Theory]
    [InlineData("Serialized_DIY_House_BoatHouse", "Pelle", "Bunk")]
    [InlineData("Serialized_DIY_House_Burrow", "Nele", "LeafBed")]
    public void A_character_dropped_on_the_foot_of_a_bed_lies_down(string place, string name, string bed)
    {
        using var house = new Playroom(place, Content);
        house.WaitForRoom();
        // Both beds are tested with the same point, so the foot of each must lie near -8, -0.5 in
        // its place.
        house.Play($"drag {name} to -8 -0.5, expect {name} on {bed}");
    }

    [Theory]
    [InlineData("Puppy")]
    [InlineData("MarketCat")]
    public void An_animal_breathes_while_nobody_touches_it(string name)
    {
        using var place = new Playroom(EmptyPlace, Content);
        place.WaitForRoom();
        var picture = place.Put(name, 0, -4).Child("Main")!.Get<Sprite>()!;
        place.Run(1);
        // The heights are compared exactly, one second apart. A breath that lasted exactly one
        // second would give the same height twice.
        var height = picture.Bounds.Size.Y;
        place.Run(1);
        Assert.NotEqual(height, picture.Bounds.Size.Y);
    }

    [Fact]
    public void The_doors_of_the_lift_stay_closed_when_its_button_is_tapped_again()
    {
        using var shop = new Playroom("Serialized_Shop", Playroom.GameContent);
        shop.WaitForRoom();
        var lift = Scenes.Named("Groceries")!;
        var button = lift.Child("Up")!.Position;
        var door = lift.Child("Doors/Left")!.Get<Sprite>()!;
        // The button has to be in view to be tapped. Only X changes, so the camera stays on its
        // floor and at its depth.
        Camera.Main!.Object.Position = Camera.Main.Object.Position with { X = button.X };
        shop.Run(0.3);
        // An open door is drawn narrow, so its width now is the measure for the end: more than
        // five times as wide means that it is still closed after the second tap.
        var openWidth = door.Bounds.Size.X;
        shop.Tap(button.Flat());
        shop.Run(0.7);
        shop.Tap(button.Flat());
        shop.Run(0.2);
        Assert.True(door.Bounds.Size.X > openWidth * 5);
    }

    [Fact]
    public void The_balloon_that_flies_away_from_the_party_does_not_appear_in_mid_air()
    {
        using var party = new Playroom("Serialized_DIY_Birthday_Scene", Content);
        party.WaitForRoom();
        var balloon = Scenes.First<MoveWaitLoop>()!.Object.FindBelow<Sprite>()!;
        // The first wait ends when the whole balloon is above the view, the second when it has
        // been set back. In that very frame its upper edge must be below the view, or it would pop
        // up in sight.
        party.RunUntil(() => balloon.Bounds.Min.Y > Camera.Main!.View.Max.Y);
        party.RunUntil(() => balloon.Bounds.Min.Y < Camera.Main!.View.Max.Y); // it begins again
        Assert.InRange(balloon.Bounds.Max.Y, float.NegativeInfinity, Camera.Main!.View.Min.Y);
    }

    /// <summary>
    /// The main menu is enough for tests that only read templates and rooms. The caller has to
    /// dispose of the game.
    /// </summary>
    private static HeadlessGame OpenContent() => new(new DollsHouse(), new GameOptions { Scene = "MainMenu", ContentFolders = Content });

    /// <summary>Returns all items of all rooms, with everything in and on them.</summary>
    private static IEnumerable<RoomItem> GetAllItems()
    {
        return Room.Names.SelectMany(static name => Room.Read(name)!.Items).SelectMany(WithContents);

        // Goes down through what an item holds and what is attached to its points, and returns
        // each item before its contents. A shelf with a plate that has a cake on it gives shelf,
        // plate, cake.
        static IEnumerable<RoomItem> WithContents(RoomItem item) =>
            item.Holds.Concat(item.Points.Values).SelectMany(WithContents).Prepend(item);
    }
}
