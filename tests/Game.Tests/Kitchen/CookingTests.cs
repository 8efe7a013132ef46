/*
 * Puts food, cookware and furniture into the game's kitchen, moves and taps them as a player
 * would, and compares the names of the food that is left. Recipes come from the game's own
 * content, and some tests add one to the shared book first. Time is simulated: dropped food needs
 * about a second to land, and cooking takes a few more, so the length of a run decides which phase
 * a test looks at. CreateRecipe, GetFood and Tap are the helpers that the tests build on.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Content;
using Engine.Objects;
using Engine.Physics;
using Game.App.Cameras;
using Game.App.Touch;
using Game.Behaviours.Furniture;
using Game.Characters;
using Game.Kitchen.Collections;
using Game.Kitchen.Meals;
using Game.Kitchen.Recipes;
using Game.Places.Saving;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.Formats;
using Game.WorldModel.Snapping;

namespace Game.Tests.Kitchen;

/// <summary>Tests what can go wrong between putting food together and getting the dish.</summary>
public sealed class CookingTests : IDisposable
{
    private const string Kitchen = "Serialized_DIY_Scene";

    /// <summary>
    /// Has to come before the book, because fields are initialized in this order and the book is
    /// requested from the content that the room sets up.
    /// </summary>
    private readonly Playroom room = new(Kitchen, Playroom.GameContent);
    private readonly RecipeBook book = Assets.Get<RecipeBook>("Recipes");

    public CookingTests()
    {
        // Tests place things right away, so the room has to be ready first.
        room.WaitForRoom();
        Scenes.First<RecipesUnlocker>()?.Deinitialize(); // no rewards during the tests
    }

    public void Dispose() => room.Dispose();

    /// <summary>
    /// A needed ingredient that begins with # is a type, and any other is a name. Onion and Potato
    /// satisfy two vegetables, but a single Onion doesn't, since each ingredient fills only one
    /// place of a type.
    /// </summary>
    [Theory]
    [InlineData("Onion Potato", "#VEGETABLE #VEGETABLE", true)]
    [InlineData("Onion Apple", "#VEGETABLE #VEGETABLE", false)]
    [InlineData("Onion", "#VEGETABLE #VEGETABLE", false)]
    [InlineData("Onion Bowl", "Bowl #VEGETABLE", true)]
    [InlineData("Onion Cheese", "Cheese Onion", true)]
    [InlineData("Onion Potato", "Onion #VEGETABLE", false)] // there are two vegetables, but the recipe has only one
    [InlineData("Onion Cheese", "Onion Onion", true)] // named ingredients aren't counted
    public void A_recipe_accepts_ingredients_that_match_by_name_or_type(string food, string needed, bool isAccepted)
    {
        var ingredients = food.Split(' ').Select((name, i) => room.Put(name, i * 2, -4).Get<Ingredient>()!).ToList();
        Assert.Equal(isAccepted, CreateRecipe(needed, "Soup").CheckIngredients(ingredients, ingredients[0]));
        // With the tag, the recipe needs a pot. There is none here, so it refuses even the food
        // that it accepted above.
        Assert.False(CreateRecipe(needed, "Soup", "#POT").CheckIngredients(ingredients, ingredients[0]));
    }

    [Fact]
    public void Recipes_with_named_ingredients_go_first_and_weights_decide_between_equal_ones()
    {
        var named = CreateRecipe("Onion", "Soup");
        var typed = CreateRecipe("#VEGETABLE", "Soup");
        var heavy = CreateRecipe("Onion", "Soup", weight: 3);
        // The typed recipe is listed first, so the choice can't come from the order.
        Assert.Same(named, RecipeBook.MultiProductChooser([typed, named]));
        var draws = Enumerable.Range(0, 300).Count(_ => RecipeBook.MultiProductChooser([named, heavy]) == heavy);
        // The draw is random, so the test accepts a range wide enough not to fail by chance.
        Assert.InRange(draws, 150, 250); // two in three
    }

    [Fact]
    public void Tapping_food_twice_quickly_makes_only_one_product()
    {
        var tap = room.Put("Egg", 0, -4).Get<Tappable>()!;
        // No frame runs between the two taps, so the second one meets the egg while its product is
        // already on the way.
        tap.Tap();
        tap.Tap();
        room.Run(2);
        Assert.Equal(["CrackedEgg"], GetFood());
    }

    [Fact]
    public void Ingredients_return_if_their_dish_cannot_be_created()
    {
        // No object has the name of this product, so creating the dish fails after the recipe has
        // been accepted.
        book.AddRecipesAsset(new RecipesAsset
        {
            dataArray = [new RecipesAssetData { ingredient1 = "Apple", ingredient2 = "Cheese", products = ["Dish of a missing pack"] }]
        });
        var apple = room.Put("Apple", 0, -4);
        var cheese = room.Put("Cheese", 3, -4);
        room.Drag(apple, new Vector2(3, -3.5f));
        room.Run(1.5);
        Assert.True(apple.IsActive && cheese.IsActive);
        // Being visible isn't enough: the apple must also lie on a surface and be free to pick up,
        // or the player couldn't use it any more.
        Assert.True(apple.Get<Draggable>()!.LandedSurface is not null && apple.Get<Draggable>()!.CanBePickedUp);
    }

    [Fact]
    public void An_ingredient_pushed_aside_by_a_new_dish_stays_within_the_place()
    {
        // Moves the view to the left edge of the world, where there is no room for things to be
        // pushed further left.
        Scenes.First<Pan>()!.MoveCameraBy(new Vector2(-10, 0));
        room.Put("Egg", World.GetWorldLeftEdge + 0.85f, -4);
        var flour = room.Put("Flour", World.GetWorldLeftEdge + 3, -4);
        // Drops the flour on the edge itself, close enough to the egg to combine with it.
        room.Drag(flour, new Vector2(World.GetWorldLeftEdge, -3.8f));
        room.Run(2);
        // The egg is used up, but the flour stays and has to make room for the dough.
        Assert.Equal(["Dough", "Flour"], GetFood());
        // The flour may touch the edge, with a little tolerance for rounding, but must not be
        // pushed beyond it.
        Assert.InRange(flour.Get<Box>()!.Bounds.Min.X, World.GetWorldLeftEdge - 0.001f, World.GetWorldLeftEdge + 0.1f);
    }

    [Fact]
    public void A_restart_while_a_dish_is_being_made_brings_the_ingredients_back()
    {
        var bread = room.Put("Bread", 0, -4);
        var cheese = room.Put("Cheese", 3, -4);
        book.AddRecipesAsset(new RecipesAsset
        {
            dataArray = [new RecipesAssetData { ingredient1 = "Bread", ingredient2 = "Cheese", products = ["CheeseToast"] }]
        });
        // Starts the recipe directly, without a drag, so that the restart comes while the dish is
        // still being made.
        book.CheckCombine([bread.Get<Ingredient>()!, cheese.Get<Ingredient>()!], bread.Get<Ingredient>());
        // The ingredients are hidden as soon as the dish is begun. A save that left out hidden
        // things would lose them.
        Assert.False(bread.IsActive);
        room.Restart();
        Assert.Equal(["Bread", "Cheese"], GetFood());
    }

    [Fact]
    public void A_dish_hidden_while_appearing_lands_after_being_shown_again()
    {
        room.Put("Egg", 0, -4).Get<Tappable>()!.Tap();
        // Long enough for the dish to exist, but too short for it to land.
        room.Run(0.3);
        var dish = Scenes.First<RecipeProduct>()!;
        dish.Object.Active = false;
        room.Run(0.5);
        dish.Object.Active = true;
        room.Run(1.5);
        // The surface is set only by landing, so it would still be null if hiding the dish had
        // ended its appearance for good.
        Assert.NotNull(dish.Get<Draggable>()!.LandedSurface);
    }

    [Fact]
    public void Food_taken_out_of_the_oven_early_stays_raw()
    {
        var oven = room.Put("BakingOven", -2, -3, static oven => oven.Get<Door>()!.Open());
        var rack = oven.Child("Opened/Inside")!.Get<Box>()!.Center;
        var pizza = room.Put("RawTomatoPizza", 3, -4);
        var bread = room.Put("BreadSlice", 5, -4);
        // The bread goes 0.4 to the right of the centre and the pizza 0.1 to the left, so that
        // both fit on the rack.
        room.Drag(bread, rack + new Vector2(0.4f, 0));
        room.Run(1.5);
        room.Drag(pizza, rack - new Vector2(0.1f, 0));
        room.Run(1.5);
        // Tapping the open door closes it, and the oven starts.
        Tap(oven.Child("Opened/Open")!);
        Assert.False(oven.Get<Door>()!.IsOpen);
        room.Run(1);
        oven.Get<Door>()!.Open();
        room.Drag(pizza, new Vector2(5, -4));
        room.Run(6);
        // The pizza left after one second and must not change any more, while the bread that
        // stayed inside becomes toast.
        Assert.Equal(["RawTomatoPizza", "Toast"], GetFood());
    }

    [Fact]
    public void A_running_mixer_does_not_use_food_that_the_player_is_holding()
    {
        var mixer = room.Put("Mixer", -2, -3);
        var bowl = mixer.Child("Bowl")!.Get<Box>()!.Center;
        var pear = room.Put("Pear", 3, -4);
        room.Drag(pear, bowl);
        room.Run(1.5);
        Tap(mixer.Child("Body")!);
        // Takes the pear out of the running mixer and holds it just above until the mixer should
        // be done.
        room.Play("press Pear, wait 0.5, move -1.7 -1.2, wait 4");
        Assert.True(pear.Get<Draggable>()!.IsBeingDragged);
        room.Play("release, wait 1.5");
        // Letting go afterwards must not bring a late result either.
        Assert.Equal(["Pear"], GetFood());
    }

    /// <summary>
    /// Dough and apple count as raw and turn into a lump. Bread is done already and comes out
    /// unchanged.
    /// </summary>
    [Theory]
    [InlineData("RolledDough", "BurntLump")]
    [InlineData("Apple", "BurntLump")]
    [InlineData("Bread", "Bread")]
    public void Food_without_a_baking_recipe_burns_only_if_the_food_is_raw(string food, string expected)
    {
        var oven = room.Put("BakingOven", -2, -3, static oven => oven.Get<Door>()!.Open());
        room.Drag(room.Put(food, 3, -4), oven.Child("Opened/Inside")!.Get<Box>()!.Center);
        room.Run(1.5);
        Tap(oven.Child("Opened/Open")!);
        room.Run(7);
        oven.Get<Door>()!.Open();
        room.Run(1);
        Assert.Equal([expected], GetFood());
    }

    /// <summary>
    /// One biscuit baked and one piece of dough burnt is exactly half, which still counts as
    /// success. Dough alone is none of one, a failure.
    /// </summary>
    [Theory]
    [InlineData("Right", "RawBiscuit", "RolledDough")] // as much food has succeeded as has burnt
    [InlineData("Wrong", "RolledDough")]
    public void The_oven_shows_success_if_at_least_half_of_the_food_succeeded(string sign, params string[] food)
    {
        var oven = room.Put("BakingOven", -2, -3, static oven => oven.Get<Door>()!.Open());
        foreach (var item in food)
        {
            // Each piece has to land before the next one arrives.
            room.Drag(room.Put(item, 3, -4), oven.Child("Opened/Inside")!.Get<Box>()!.Center);
            room.Run(1.5);
        }
        Tap(oven.Child("Opened/Open")!);
        room.Run(4.3);
        // The sign is read while the door is still closed, as opening it comes next.
        Assert.True(oven.Child("Show")!.Get<Animator>()!.IsIn(sign));
        oven.Get<Door>()!.Open();
        room.Run(1.5);
        // Nothing is lost in the oven: there are as many pieces as before, and one of them has
        // burnt in either case.
        Assert.Equal((food.Length, true), (GetFood().Count(), GetFood().Contains("BurntLump")));
    }

    [Fact]
    public void A_pan_emptied_while_cooking_shows_no_result()
    {
        var pan = room.Put("Pan", 0, -4);
        var egg = room.Put("RawEgg", 3, -4);
        room.Drag(egg, pan.Child("Main/Inside")!.Get<Box>()!.Center);
        room.Run(1.5);
        room.Tap(egg.Get<Box>()!.Center); // tapping the egg taps the pan
        room.Run(0.5);
        var sign = pan.Child("Show")!.Get<Animator>()!;
        Assert.True(sign.IsIn("Busy"));
        room.Drag(egg, new Vector2(3, -4));
        // Together with the half second above, this makes 3.2 seconds since the tap, after which
        // an egg left in the pan would be fried. The sign must have gone off without a verdict.
        room.Run(2.7);
        Assert.True(sign.IsIn("Off"));
        Assert.False(sign.IsIn("Right") || sign.IsIn("Wrong"));
    }

    /// <summary>New food is shown for a second before it lands.</summary>
    [Theory]
    [InlineData("RawEgg", "FriedEgg", 3.2)]
    [InlineData("Egg", "CrackedEgg", 0.2)]
    [InlineData("Egg", "CrackedEgg", 0.2, 2)]
    public void New_food_stays_in_its_pan_if_the_player_carries_the_pan_away_at_once(
        string food, string product, double duration, double carryDuration = 0)
    {
        var pan = room.Put("Pan", 0, -4);
        var egg = room.Put(food, 3, -4);
        room.Drag(egg, pan.Child("Main/Inside")!.Get<Box>()!.Center);
        room.Run(1.5);
        room.Tap(egg.Get<Box>()!.Center);
        // Stops just after the product has appeared: frying takes about 3 seconds, while cracking
        // an egg is immediate.
        room.Run(duration);
        // Grips the pan to the right of its centre, away from the food. Without a carry time the
        // pan is put down before the product has landed; with 2 seconds the product has to land
        // while the pan is still in the air.
        room.Play($"""
            press at 0.75 -3.6, wait 0.1, move -4 -3, wait {carryDuration}, release, wait 2
            expect Pan on Floor, expect {product} on Pan
            """);
    }

    /// <summary>Items in a bowl are drawn behind others, and an egg would be invisible behind the salad.</summary>
    [Fact]
    public void An_egg_in_a_bowl_that_becomes_a_salad_is_drawn_as_before()
    {
        var bowl = room.Put("Bowl", 0, -4).Child("Main/Inside")!.Get<Box>()!;
        var egg = room.Put("Egg", 3, -4);
        // The egg goes in first, so it already lies in the bowl when the onion turns the bowl into
        // a salad.
        foreach (var food in new[] { egg, room.Put("Onion", 5, -4) })
        {
            room.Drag(food, bowl.Center);
            room.Run(1.5);
        }
        Assert.Equal(["Egg", "SaladBowl"], GetFood());
        // The bowl that put the egg behind other things is gone, so the egg must be back at the
        // default order.
        Assert.Equal(World.DefaultSortingOrder, egg.Get<Base>()!.SortingOrderOffset);
    }

    [Fact]
    public void New_food_lies_in_its_pan_if_a_character_holds_the_pan()
    {
        var hand = room.Put("Dad", 0, -3).FindBelow<HoldPoint>()!;
        var pan = room.Put("Pan", 4, -4);
        room.Drag(pan, hand.Object.Position.Flat());
        room.Run(1.5);
        var inside = pan.Child("Main/Inside")!.Get<Box>()!;
        var egg = room.Put("Egg", 5, -4);
        // The centre is read again for each use, because the pan moved when the character took it.
        room.Drag(egg, inside.Center);
        room.Run(1.5);
        room.Tap(egg.Get<Box>()!.Center);
        room.Run(2);
        room.Play("expect Pan on Dad, expect CrackedEgg on Pan");
        // The product must appear in the pan at the hand, and not where the pan or the egg was
        // before.
        Assert.Equal(inside.Center.X, Scenes.Named("CrackedEgg")!.Position.X, 0.2f);
    }

    [Fact]
    public void Two_products_move_apart_within_their_pan_if_the_player_carries_it_away_at_once()
    {
        var pan = room.Put("Pan", 0, -4);
        foreach (var food in new[] { "Dough", "Chocolate" })
            room.Drag(room.Put(food, 3, -4), pan.Child("Main/Inside")!.Get<Box>()!.Center);
        // Picks the pan up almost at once, while the two biscuits are still appearing.
        room.Play("press at 0.75 -3.6, wait 0.03, move -4 -3, release, wait 2, expect Pan on Floor");
        var biscuits = Scenes.All<RecipeProduct>();
        Assert.Equal(2, biscuits.Count);
        // Both biscuits have to come along: each may lie a little beside the centre of the pan,
        // but not at its old place.
        Assert.All(biscuits, biscuit => Assert.Equal(pan.Position.X, biscuit.Object.Position.X, 0.25f));
    }

    [Theory]
    [InlineData("Pot", "BoiledEgg")] // even if it is tapped again while it boils
    [InlineData("Pan", "RawEgg")]
    public void A_tapped_egg_boils_in_a_pot_and_is_cracked_over_a_pan(string template, string expected)
    {
        var cooker = room.Put(template, 0, -4);
        var egg = room.Put("Egg", 3, -4);
        room.Drag(egg, cooker.Child("Main/Inside")!.Get<Box>()!.Center);
        room.Run(1.5);
        // In the pan the first tap cracks the egg and the second makes it a raw egg. It stays raw
        // in the remaining time, since frying would take another tap.
        for (var tap = 0; tap < 2; tap++)
        {
            // Looks the food up anew for each tap, as the object may have been replaced by its
            // product. Characters have an ingredient too and are left out.
            room.Tap(Scenes.All<Ingredient>().Single(static ingredient => ingredient.Character is null).Get<Box>()!.Center);
            room.Run(1.5);
        }
        room.Run(3);
        Assert.Equal([expected], GetFood());
    }

    /// <summary>
    /// The three cookers name their parts differently, so each case gives a ring and the control
    /// that belongs to it.
    /// </summary>
    [Theory]
    [InlineData("Counter", "RightRing", "RightDial")]
    [InlineData("Range", "LeftRing", "LeftDials")]
    [InlineData("Stove", "RightRing", "Fire")]
    public void Without_a_pan_food_cooks_on_the_hot_ring(string template, string ring, string dial)
    {
        var stove = room.Put(template, 0, -3);
        var place = stove.Child(ring)!.Position.Flat();
        var egg = room.Put("Egg", -5, -4);
        // Dropped slightly above the ring, so that the egg comes to rest on it.
        room.Drag(egg, place + new Vector2(0, 0.4f));
        room.Run(1.5);
        room.Tap(stove.Child(dial)!.Get<Box>()!.Center);
        room.Run(5);
        Assert.Equal(["FriedEgg"], GetFood());

        // Food in a pan is cooked by the pan alone.
        room.Drag(Scenes.First<Ingredient>()!.Object, new Vector2(-5, -4));
        room.Drag(room.Put("Pan", 5, -4), place + new Vector2(0, 0.1f));
        room.Run(1);
        // Finds the pan through the snap point of the ring, which fails if the pan hasn't settled
        // there.
        room.Drag(
            room.Put("Potato", 5, -4),
            stove.Child(ring)!.Get<SnapPoint>()!.CurrentSnappables[0].Object.Child("Main/Inside")!.Get<Box>()!.Center);
        room.Run(1.5);
        room.Tap(stove.Child(dial)!.Get<Box>()!.Center);
        room.Run(5);
        // The potato in the pan has become fries, and the egg that was moved away is unchanged.
        Assert.Equal(["FriedEgg", "Fries"], GetFood());
    }

    [Fact]
    public void An_empty_glass_disappears_without_interrupting_the_drag_of_another_item()
    {
        var drink = room.Put("BerrySmoothie", 3, -4);
        var pear = room.Put("Pear", 0, -4);
        room.Play("press BerrySmoothie, wait 0.4, move 3 -3.6, wait 0.1");
        // Empties the glass while the player is holding it, so it can't disappear before it is
        // released.
        drink.Get<Liquid>()!.Drink();
        // The pear is picked up shortly before the glass disappears, so the removal falls into the
        // new drag.
        room.Play("release, wait 0.9, press Pear, wait 0.4, move 0 -2, wait 1.2");
        Assert.Equal((true, true), (drink.IsDestroyed, pear.Get<Draggable>()!.IsBeingDragged));
        room.Play("release, wait 1");
    }

    [Fact]
    public void Characters_can_eat_or_drink_every_dish()
    {
        var eaters = Assets.Get<CharacterDataList>("Roster").Characters.Select(static person => person.Name).ToList();
        // Several recipes can lead to the same dish, so each one is tried only once, by the first
        // product of its recipe.
        var dishes = book.recipeTable.Where(static recipe => recipe.productID.Length > 0)
            .Select(static recipe => recipe.spawnProducts[0]).Distinct().ToList();
        // The characters take turns: with 5 of them, the dish at index 7 goes to the one at index
        // 2. Refused dishes are collected, so that a failure names them together.
        var refused = dishes.Where((dish, i) => !IsEatenOrDrunk(dish, eaters[i % eaters.Count])).ToList();
        Assert.Empty(refused);
    }

    [Fact]
    public void An_item_saved_on_the_snap_point_of_an_old_plate_is_restored_on_the_plate()
    {
        // The banana isn't listed beside the plate but only within the plate's snap point "On", so
        // it can come back only through the plate.
        var banana = new BaseData { name = "Banana", x = 1, y = -3.6f, refData = new RefData { id = "banana" } };
        var plate = new BaseData
        {
            name = "Plate", x = 1, y = -4, refData = new RefData { id = "plate" },
            snapPointData = new SnapPointData { snapPointMap = new() { ["On"] = new SnapPointData { snappablesData = [banana] } } }
        };
        var data = new GameData("older");
        data.Add(plate);
        var fabricator = Scenes.First<GameFabricator>()!;
        // Building the place is a routine that takes several frames, hence the wait before the
        // check.
        fabricator.StartRoutine(fabricator.Fabricate(data, book.inGamePrefabs, null));
        room.Run(4);
        room.Play("expect Banana on Plate");
    }

    /// <summary>
    /// Splits the needed ingredients at the space. If there is only one, the second becomes a
    /// single space, which stands for no ingredient: "Onion" gives "Onion" and " ".
    /// </summary>
    private static RecipeTuple CreateRecipe(string needed, string product, string? tag = null, int weight = 1)
    {
        var names = needed.Split(' ');
        return new RecipeTuple(new RecipesAssetData
        {
            ingredient1 = names[0], ingredient2 = names.ElementAtOrDefault(1) ?? " ", products = [product], tags = tag is null ? [] : [tag],
            weight = weight
        });
    }

    /// <summary>
    /// Sorted by character codes, so the expected lists don't depend on the order in the scene or
    /// on the language. Duplicates are kept, which lets tests notice a product that was made twice.
    /// </summary>
    private static List<string> GetFood() =>
    [
        .. Scenes.All<Ingredient>().Where(static ingredient => ingredient.Character is null)
            .Select(static ingredient => ingredient.ingredientName).Order(StringComparer.Ordinal)
    ];

    /// <summary>
    /// Taps just inside the lower left corner, so that food lying in the middle of the part isn't
    /// hit instead.
    /// </summary>
    private void Tap(SceneObject part) => room.Tap(part.Get<Box>()!.Bounds.Min + new Vector2(0.15f));

    /// <summary>
    /// Holds the dish so that its middle is at the mouth, as its position is at its lower edge.
    /// </summary>
    private bool IsEatenOrDrunk(string dish, string eater)
    {
        var person = room.Put(eater, 0, -3);
        var item = room.Put(dish, 4, -4);
        var mouth = person.FindBelow<Mouth>()!.Object.Position.Flat();
        room.Drag(item, mouth - new Vector2(0, item.Get<Box>()!.Size.Y / 2));
        room.Run(5);
        // Characters take a drink into their hand and have a sip.
        var isTaken = item.IsDestroyed || item.Get<Snappable>() is { IsSnapped: true };
        // Clears the place for the next dish, as the test calls this many times in one room. A
        // dish that was eaten is gone already.
        person.Destroy();
        if (!item.IsDestroyed) item.Destroy();
        // Lets the removal take effect before the next character and dish are put in the same
        // places.
        room.RunFrame();
        return isTaken;
    }
}
