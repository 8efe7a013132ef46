using System.Numerics;
using Engine.Objects;
using Engine.Platform;
using Game.App.Screens;
using Game.Behaviours.Furniture;
using Game.Behaviours.Supplies;
using Game.Characters;
using Game.Kitchen.Recipes;
using Game.Kitchen.Rewards;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.Saving;
using Game.WorldModel.Snapping;

namespace Game.Tests.Places;

/// <summary>Tests that each item exists exactly once after a restart, in its place and usable, whatever the player did before.</summary>
public sealed class SavedPlayTests
{
    private const int MovesPerVisit = 20;

    /// <summary>The distance by which swings and boats may move items.</summary>
    private const float PositionTolerance = 0.02f;

    [Fact]
    public void A_restart_after_random_play_neither_loses_nor_duplicates_items()
    {
        RandomGames.Play(few: 3, many: 200, seed =>
        {
            using var room = new Playroom("Serialized_Playroom");
            room.WaitForRoom();
            RandomPlayTests.Furnish(room);
            // A phone's own snap point isn't saved, so the phone may not return to it after a restart.
            foreach (var phone in Scenes.All<SnapToDefault>()) phone.Object.Destroy();
            Play(room, seed, visits: 10);
        });
    }

    [Fact]
    public void An_item_falling_in_front_of_a_closed_fridge_is_not_inside_after_a_restart()
    {
        using var room = new Playroom("Serialized_Playroom");
        room.WaitForRoom();
        var fridge = Scenes.Named("Fridge")!;
        var apple = room.Put("Apple", 0, -3);
        room.Drag(apple, new Vector2(fridge.Position.X, fridge.Position.Y + 2.9f));
        var id = apple.Get<Serialized>()!.GetID();
        Assert.Equal((false, true), (fridge.Get<Door>()!.IsOpen, apple.Get<Draggable>()!.IsFalling));

        room.Restart();

        apple = Scenes.All<Serialized>(inactiveToo: true).Single(item => item.GetID() == id).Object;
        Assert.Equal((null, Draggable.State.Stable), (apple.Parent, apple.Get<Draggable>()!.CurrentState));
    }

    /// <summary>A shelf that lands is squashed for a moment, together with everything on it.</summary>
    [Fact]
    public void An_item_on_a_shelf_keeps_its_position_if_saved_while_the_shelf_lands()
    {
        using var room = new Playroom("Serialized_Party", Playroom.GetPath("../Characters/party"), Playroom.GameContent);
        room.WaitForRoom();
        var shelf = room.Put("OwnShelf", -3, -3);
        var cup = room.Put("Cup", -2.4f, -0.5f);
        Assert.True(cup.IsBelow(shelf));
        var place = cup.RestPosition - shelf.RestPosition;
        room.Drag(shelf, new Vector2(-1, -2));
        for (var frame = 0; frame < 60 && !cup.IsDisplaced; frame++) room.RunFrame();
        Assert.True(cup.IsDisplaced);
        room.RunFrame();

        room.Restart();

        shelf = Scenes.Named("OwnShelf")!;
        cup = Scenes.Named("Cup")!;
        Assert.True(Vector2.Distance(place, cup.RestPosition - shelf.RestPosition) < 0.001f);
    }

    [Fact]
    public void Items_in_a_basket_keep_their_drawing_order_after_a_restart()
    {
        using var room = new Playroom("Serialized_Playroom");
        room.WaitForRoom();
        var cup = room.Put("Cup", 2.6f, -4.5f);
        var bag = room.Put("Bag", 7, -4.5f);
        Drag(cup, -4.2f, -3.4f);
        Drag(Contents()[0], 2.6f, -4.5f); // the apple that was there
        Drag(bag, -5.6f, -3.4f);
        Drag(cup, 2.6f, -4.5f);
        Drag(cup, -4.2f, -3.4f);
        Drag(bag, 7, -4.5f);
        Drag(bag, -5.6f, -3.4f);
        Assert.Equal(["Cup", "Bag"], Contents().Select(static item => item.Name));

        room.Restart();

        Assert.Equal(["Cup", "Bag"], Contents().Select(static item => item.Name));

        void Drag(SceneObject item, float x, float y)
        {
            room.Drag(item, new Vector2(x, y));
            room.Run(1.5);
        }

        static SceneObject[] Contents() =>
        [
            .. Scenes.Named("Basket")!.FindBelow<Surface>()!.Object.Children.Where(static item => item.Get<Base>() is not null)
        ];
    }

    /// <summary>Positions are sums with rounding errors. These must not bring the biscuit in front of what is beside it.</summary>
    [Fact]
    public void The_drawing_order_of_an_item_in_a_pot_does_not_depend_on_the_pots_height()
    {
        using var room = new Playroom("Serialized_DIY_Picnic_Scene", Playroom.GameContent);
        room.WaitForRoom();
        var pot = room.Put("Pot", 3, -4.4f);
        var biscuit = room.Put("Biscuit", 6, -4.4f);
        room.Drag(biscuit, pot.FindBelow<Surface>()!.Collider.Bounds.Center + new Vector2(0, 0.4f));
        room.Run(1.5);
        Assert.True(biscuit.IsBelow(pot));
        Assert.Single(Enumerable.Range(0, 50).Select(LiftAndGetOrder).Distinct());

        int LiftAndGetOrder(int _)
        {
            pot.Position += new Vector3(0, 0.07f, 0);
            pot.Get<Container>()!.OnDraggablePlacedInsideContainer(biscuit.Get<Draggable>()!);
            return biscuit.Get<Base>()!.SortingOrderOffset;
        }
    }

    [Fact]
    public void Items_on_a_stage_and_in_a_held_basket_keep_their_drawing_order_after_a_restart()
    {
        using var room = new Playroom("Serialized_Party", Playroom.GetPath("../Characters/party"), Playroom.GameContent);
        room.WaitForRoom();
        room.Put("Stage", -3, -3);
        var basket = room.Put("PicnicBasket", 3, -4);
        var ann = room.Put("Ann", -4, -2);
        Drag(room.Put("Apple", 6, -4), basket.Position.Flat() + new Vector2(-0.3f, 0.5f));
        Drag(room.Put("Plate", 6, -4), basket.Position.Flat() + new Vector2(0.2f, 0.5f));
        Drag(room.Put("Ball", 6, -4), new Vector2(-3, 0));
        ann.AllBelow<HoldPoint>()[0].Snap(basket.Get<Snappable>()!);
        Assert.Equal(("Ann, Ball", "Apple, Plate"), (GetItemsOn("Boards"), GetItemsOn("Inside")));

        room.Restart();

        Assert.Equal(("Ann, Ball", "Apple, Plate"), (GetItemsOn("Boards"), GetItemsOn("Inside")));

        void Drag(SceneObject item, Vector2 to)
        {
            room.Drag(item, to);
            room.Run(1.5);
        }

        static string GetItemsOn(string surface) =>
            string.Join(
                ", ",
                Scenes.All<Surface>().First(place => place.Name == surface).Object.Children
                    .Where(static item => item.Get<Base>() is not null).Select(static item => item.Name));
    }

    /// <summary>
    /// A hand that holds something is raised, so the basket is far above its rest position.
    /// The apple is dropped at the rest position's height, or in front of the basket.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_item_released_above_or_in_front_of_a_held_basket_falls_into_its_middle(bool isInFront)
    {
        using var room = new Playroom("Serialized_DIY_Picnic_Scene", Playroom.GameContent);
        room.WaitForRoom();
        var ida = Scenes.Named("Ida")!;
        var basket = Scenes.Named("PicnicBasket")!;
        var apple = room.Put("Apple", 6, -4);
        room.Drag(ida, Scenes.Named("LilyWater")!.Position.Flat() + new Vector2(0, 1));
        room.Run(2);
        ida.FindBelow<HoldPoint>()!.Snap(basket.Get<Snappable>()!);
        room.Run(1);
        var inside = basket.FindBelow<Surface>()!.Collider;
        room.Drag(apple, new Vector2(inside.Bounds.Center.X, isInFront ? inside.Bounds.Min.Y - 0.2f : inside.RestBounds.Center.Y));
        room.Run(2);
        Assert.True(apple.IsBelow(basket));
        Assert.Equal(inside.Bounds.Center.X, apple.Position.X, 0.1f);
    }

    /// <summary>The apple fell off a shelf. Only what players drop goes into the bin.</summary>
    [Fact]
    public void An_item_lying_at_a_bin_is_not_deleted_by_a_restart()
    {
        using var room = new Playroom("Serialized_Playroom");
        room.WaitForRoom();
        room.Put("Bin", 2, -3.5f);
        var id = room.Put("Apple", 2, -3.5f, static apple => apple.Get<Destroyable>()!.MarkAsCannotBeDestroyed())
            .Get<Serialized>()!.GetID();

        room.Restart();
        room.Run(1);

        Assert.Contains(Scenes.All<Serialized>(), item => item.GetID() == id);
    }

    /// <summary>Plays in the real places, with characters, drawers, plates and everything else.</summary>
    [Theory]
    [MemberData(nameof(PlacesTests.All), MemberType = typeof(PlacesTests))]
    public void A_restart_neither_loses_nor_duplicates_items_in_any_place(string place)
    {
        RandomGames.Play(few: 1, many: 20, seed =>
        {
            using var room = new Playroom(place, [Playroom.GameContent, .. BuiltInContent.Packs]);
            room.WaitForRoom();
            Play(room, seed, visits: 5);
        });
    }

    private static void Play(Playroom room, int seed, int visits)
    {
        var random = new Random(seed);
        for (var visit = 1; visit <= visits; visit++)
        {
            var moves = new List<string>();
            for (var move = 0; move < MovesPerVisit; move++)
            {
                moves.Add(RandomPlayTests.Play(room, random));
                room.Run(random.NextDouble() * 0.5);
            }
            do
            {
                // A discovery may have filled a page in the book. Its reward is given only when the dialog about it is closed.
                IDialog.FindTopmost()?.Close();
                room.Run(3); // until all items have landed
            }
            while (CollectionRewardPopup.IsWaitingToDisplay || Scenes.All<IDialog>().Exists(static screen => screen.IsOpen)
                || Scenes.All<Draggable>().Exists(IsMoving));
            var before = DescribeItems();
            room.Restart();
            room.Run(1);
            var after = DescribeItems();

            var lost = before.Where(item => !after.Any(other => item.IsSameAs(other))).ToList();
            var added = after.Where(item => !before.Any(other => item.IsSameAs(other))).ToList();
            var fault = RandomPlayTests.FindFault();
            Assert.True(lost.Count + added.Count == 0 && fault is null, $"""
                Game {seed}, visit {visit}: {fault}
                Lost: {string.Join("\n      ", lost)}
                New:  {string.Join("\n      ", added)}
                After {string.Join("\n      ", moves)}
                """);
        }
    }

    /// <summary>Whether an item is still moving, so that a save can't know its final position.</summary>
    private static bool IsMoving(Draggable item) =>
        item.IsFalling || item.CurrentState == Draggable.State.Dropped || item.Get<Generated>() is { IsMoving: true }
            || item.Get<RecipeProduct>() is { IsBeingShown: true };

    private static Item[] DescribeItems() =>
    [
        .. Scenes.All<Serialized>(inactiveToo: true).Select(static item => item.Get<Base>()).OfType<Base>().Select(Describe)
    ];

    private static Item Describe(Base item)
    {
        var sceneObject = item.Object;
        var draggable = item.Get<Draggable>();
        var point = item.Get<Snappable>()?.CurrentSnapPoint;
        var holder = sceneObject.Parent?.FindAbove<Container>()?.Object ?? sceneObject.Parent?.FindAbove<Draggable>()?.Object;
        // Hands move all the time, so the position of an item in them doesn't count.
        var isHeld = point?.FindAbove<Character>() is not null || sceneObject.Parent?.FindAbove<Character>() is not null;
        return new Item(
            sceneObject.Name, item.Get<Serialized>()!.GetID(), holder?.Name,
            point is null ? null : $"{point.GetParentBase()?.Object.Name}/{point.Object.Name}",
            item.Get<Door>()?.IsOpen,
            // Cupboards return to their initial state at a restart, and their items can be picked up only while they are open.
            sceneObject.IsActive && sceneObject.FindAbove<Cupboard>() is null ? draggable?.CurrentState : null,
            isHeld ? default : sceneObject.RestPosition);
    }

    private sealed record Item(
        string Name, string Id, string? Holder, string? SnapPoint, bool? IsOpen, Draggable.State? State, Vector2 Position)
    {
        /// <summary>
        /// Compares an item with its state at the next visit. By then drawers are closed, and the items in them are inactive.
        /// </summary>
        public bool IsSameAs(Item other) =>
            this with { Position = other.Position, State = State is null || other.State is null ? other.State : State } == other
                && Vector2.Distance(Position, other.Position) < PositionTolerance;
    }
}
