/*
 * Checks the recipe book in two ways: by cooking each recipe with the pointer, and by working out
 * on paper which dishes a kitchen's food allows. For the first, Make clears the room, puts in the
 * ingredients, joins them by the gesture that fits the recipe and compares the food left over with
 * the products. For the second, FindPossibleDishes reads a kitchen's room file and applies the
 * recipes until nothing new comes out. The remaining tests cover cutting bread, adding assets and
 * recipes to the book, and the content check. All tests of the class use a room built anew for
 * each of them.
 */
using System.Numerics;
using Engine.Content;
using Engine.Objects;
using Engine.Physics;
using Game.Behaviours.Furniture;
using Game.Behaviours.Supplies;
using Game.Kitchen.Collections;
using Game.Kitchen.Cooking;
using Game.Kitchen.Recipes;
using Game.Tests.Behaviours;

namespace Game.Tests.Kitchen;

/// <summary>Makes the dishes of the game's own recipes in an empty room, with the pointer.</summary>
public sealed class RecipeTests : IDisposable
{
    private readonly Playroom room = new("Serialized_DIY_Scene", Playroom.GameContent);
    private readonly RecipeBook book = Assets.Get<RecipeBook>("Recipes");

    public RecipeTests()
    {
        room.WaitForRoom();
        Scenes.First<RecipesUnlocker>()?.Deinitialize(); // no rewards during the tests
    }

    public void Dispose() => room.Dispose();

    [Fact]
    public void Every_recipe_can_be_made()
    {
        // ToList runs through the whole table before the assertion, so one run names all recipes
        // that fail and not just the first.
        var failures = book.recipeTable.Where(recipe => !Make(recipe)).Select(Describe).ToList();
        Assert.True(failures.Count == 0, string.Join("\n", failures));
        Assert.Empty(room.Problems);

        static string Describe(RecipeTuple recipe) =>
            $"{string.Join(" + ", recipe.neededIngredients)} -> {string.Join(", ", recipe.productSet)} {string.Join(" ", recipe.tags)}";
    }

    /// <summary>Only uses the food that is in the three kitchens at the first visit, and what can cook it there.</summary>
    [Fact]
    public void Every_dish_can_be_made_in_a_kitchen_from_the_food_available_there()
    {
        string[] kitchens = ["Serialized_Home", "Serialized_Cafe", "Serialized_GrandmaDownstairs"];
        var possible = kitchens.ToDictionary(static kitchen => kitchen, FindPossibleDishes);
        // Several recipes can lead to the same dish, so dishes are counted by distinct productID.
        // Recipes without one make food that is no dish of its own.
        var dishes = book.recipeTable.Where(static recipe => recipe.productID.Length > 0)
            .Select(static recipe => recipe.productID).Distinct().ToList();
        // Two limits apply: each dish must be possible in at least one kitchen, and each kitchen
        // must manage more than three quarters of them. The division rounds down, so with 10
        // dishes the limit is 7 and a kitchen needs 8.
        Assert.Empty(dishes.Except(possible.Values.SelectMany(static made => made)));
        Assert.All(possible, kitchen => Assert.True(
            kitchen.Value.Count > dishes.Count * 3 / 4, $"{kitchen.Key} lacks {string.Join(", ", dishes.Except(kitchen.Value))}"));
    }

    [Fact]
    public void A_knife_lands_beside_the_bread_that_it_cuts()
    {
        // The bounds are read before the drag, because the bread is to be cut by it. The knife
        // must then lie clear of the spot where the bread's centre was.
        var bread = room.Put("Bread", 0, -3).Get<Box>()!.Bounds;
        var knife = room.Put("ButterKnife", 4, -3);
        room.Drag(knife, bread.Center);
        room.Run(2);
        Assert.True(Scenes.Named("BreadSlice") is not null && !knife.Get<Box>()!.Bounds.Contains(bread.Center));
    }

    [Fact]
    public void The_recipe_book_adds_and_removes_assets_and_adds_the_same_recipe_only_once()
    {
        var recipes = new RecipesAsset();
        var items = new AssetList
        {
            dataArray = [new AssetListData { name = "TinRocket" }], charactersArray = [new AssetListData { name = "Robo" }]
        };
        book.AddAssets(items);
        Assert.Superset(new HashSet<string> { "TinRocket", "Robo", "Apple" }, book.inGamePrefabs);
        book.RemoveAssets(items);
        Assert.Equal((false, true), (book.inGamePrefabs.Contains("Robo"), book.inGamePrefabs.Contains("Apple")));
        recipes.UpdateRecipes("""
            { "dataArray": [{ "ingredient1": "Moon", "ingredient3": "Star", "tags": ["#NEEDS_HINT"], "products": ["Night"] }] }
            """);
        book.AddRecipesAsset(recipes);
        book.AddRecipesAsset(recipes);
        var night = Assert.Single(book.recipeTable, static recipe => recipe.spawnProducts.Contains("Night"));
        // ingredient2 is left out and adds no entry, which makes two ingredients. The tag
        // #NEEDS_HINT must not count as one that calls for a cooker, so isTagged stays false.
        Assert.Equal((2, false), (night.destroyIngredients.Count, night.isTagged));
        // The book comes from Assets and wasn't made here, so the invented recipe is taken out
        // again.
        book.recipeTable.Remove(night);
    }

    [Fact]
    public void The_content_check_reports_recipes_with_unknown_ingredients_products_or_pages()
    {
        IContentChecked recipes = new RecipesAsset
        {
            dataArray =
            [
                new RecipesAssetData { ingredient1 = "Apple", ingredient2 = "#FRUIT", ingredient3 = "#CHARACTER", products = ["Toast"] },
                new RecipesAssetData
                {
                    ingredient1 = "Aple", ingredient2 = "#FRIUT", products = ["Tost"], productId = "Toast", categoryName = "Brekfast"
                },
            ]
        };
        // Each fault quotes the unknown name, and splitting at the quotation marks yields that
        // name at index 1. The first recipe must give no fault, which shows that known names and
        // both kinds of # entries are accepted. The order is part of the expectation: product,
        // ingredients, page.
        Assert.Equal(
            ["Tost", "Aple", "#FRIUT", "Brekfast"], recipes.FindFaults(isInScene: false).Select(static fault => fault.Split('"')[1]));
    }

    /// <summary>
    /// Collects the productIDs of the recipes that can be followed with a kitchen's food and
    /// cookers, without running the kitchen.
    /// </summary>
    private HashSet<string> FindPossibleDishes(string kitchen)
    {
        var items = Room.Read(kitchen)!.Items.SelectMany(WithAllOnIt)
            .Select(static item => Assets.Get<SceneObject>(item.Template)).ToList();
        // A recipe is only possible if the kitchen has a cooking range for each of its tags.
        // Snapping food together needs no cooker, so its tag is added by hand.
        var tags = items.SelectMany(static item => item.AllBelow<CookingRange>(inactiveToo: true)).Select(static range => range.RangeTag)
            .Append(RecipeTuple.SNAPPABLE_TAG).ToHashSet();
        // Food handed out by generators counts as well as food that lies in the room.
        var food = items.SelectMany(static item => item.Get<Generator>()?.GeneratedObjects ?? []).Concat(items)
            .Select(static item => item.Get<Ingredient>()).OfType<Ingredient>().ToList();
        var names = food.Select(static ingredient => ingredient.ingredientName).ToHashSet();
        var types = food.Select(static ingredient => "#" + ingredient.ingredientType).ToHashSet();
        var made = new HashSet<string>();
        // Products can be ingredients of recipes that stand earlier in the table, so the table is
        // run through again until a pass adds nothing. Starting at -1 guarantees the first pass.
        // The loop ends because both sets only grow and the table holds a limited number of
        // products.
        for (var known = -1; known < made.Count + names.Count;)
        {
            known = made.Count + names.Count;
            foreach (var recipe in book.recipeTable)
            {
                if (!recipe.tags.TrueForAll(tags.Contains)
                    || !recipe.neededIngredients.TrueForAll(entry => names.Contains(entry) || types.Contains(entry)))
                    continue;
                names.UnionWith(recipe.spawnProducts);
                made.Add(recipe.productID);
            }
        }
        return made;

        // Lists the item itself and then, at any depth, what it holds and what sits at its points,
        // such as food on a plate on a table.
        static IEnumerable<RoomItem> WithAllOnIt(RoomItem item) =>
            item.Holds.Concat(item.Points.Values).SelectMany(WithAllOnIt).Prepend(item);
    }

    /// <summary>
    /// Returns true only if the food left in the room is exactly the recipe's products. Unused
    /// ingredients, missing products and extra copies all make it false.
    /// </summary>
    private bool Make(RecipeTuple recipe)
    {
        DestroyItems();
        // The food is set out in a row at x = 5, 6.5, 8 and so on, away from the cooker that Cook
        // puts at x = -2.
        var food = recipe.neededIngredients.Select((entry, i) => room.Put(ChooseIngredient(entry), 5 + i * 1.5f, -4)).ToList();
        // Snapping is tested first, as it needs a drop onto the other food and no cooker. A lone
        // ingredient without a cooker is tapped, and otherwise the first is dropped on the second.
        if (recipe.tags.Contains(RecipeTuple.SNAPPABLE_TAG)) room.Drag(food[0], new Vector2(food[1].Position.X, food[1].Position.Y + 0.4f));
        else if (recipe.isTagged) Cook(recipe.tags[0], food);
        else if (food.Count == 1) room.Tap(food[0].Get<Box>()!.Center);
        else room.Drag(food[0], new Vector2(food[1].Position.X, food[1].Position.Y + 0.2f));
        room.Run(2);
        var expected = recipe.productSet.Order().ToList();
        var remaining = FindFood().Select(static ingredient => ingredient.ingredientName).Order().ToList();
        // Both lists are sorted, so order doesn't matter but number does: two slices don't equal
        // one.
        return expected.SequenceEqual(remaining);
    }

    /// <summary>
    /// Opens the cooker's door if it has one, drops the food in piece by piece with time to settle,
    /// then starts the cooker and waits for it to finish. Only the first tag of a recipe reaches
    /// this method.
    /// </summary>
    private void Cook(string tag, List<SceneObject> food)
    {
        var (name, vessel, button) = tag switch
        {
            "#OVEN" => ("BakingOven", "Opened/Inside", "Opened/Open"),
            "#MIXER" => ("Mixer", "Bowl", "Body"),
            "#PAN" => ("Pan", "Main/Inside", "#"),
            _ => ("BigPot", "Inside", "Main/Front")
        };
        var cooker = room.Put(name, -2, -3, static cooker => cooker.Get<Door>()?.Open());
        foreach (var item in food)
        {
            room.Drag(item, cooker.Child(vessel)!.Get<Box>()!.Center + new Vector2(0, 0.1f));
            room.Run(1.5);
        }
        // A cooker without a child at the button's path is tapped itself. The tap goes near the
        // lower corner of the bounds instead of the centre.
        room.Tap((cooker.Child(button) ?? cooker).Get<Box>()!.Bounds.Min + new Vector2(0.15f));
        room.Run(6);
    }

    /// <summary>
    /// Stands in one particular food for a whole category. Names of foods pass through unchanged.
    /// </summary>
    private static string ChooseIngredient(string entry) =>
        entry switch { "#VEGETABLE" => "Onion", "#FRUIT" => "Grapes", "#MEAT" => "Sausage", _ => entry };

    /// <summary>
    /// Characters can be ingredients too, but they aren't food left over from a recipe.
    /// </summary>
    private static List<Ingredient> FindFood() => Scenes.All<Ingredient>().FindAll(static ingredient => ingredient.Character is null);

    /// <summary>
    /// The frame run afterwards lets the removal take effect before new food is put in, so that
    /// FindFood doesn't count leftovers of the previous recipe.
    /// </summary>
    private void DestroyItems()
    {
        foreach (var item in Scenes.All<Game.WorldModel.Base>()) item.Object.Destroy();
        room.RunFrame();
    }
}
