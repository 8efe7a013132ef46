using Engine.Objects;
using Game.App.Touch;
using Game.Kitchen.Cooking;
using Game.WorldModel.Snapping;

namespace Game.Kitchen.Recipes;

/// <summary>A recipe: what it needs, what it uses up, and what it creates.</summary>
public sealed class RecipeTuple
{
    /// <summary>Marks recipes that are made by snapping one item to another.</summary>
    public const string SNAPPABLE_TAG = "#SNAP";

    /// <summary>Marks recipes that need a hint. Doesn't restrict how they are made.</summary>
    public const string HINT_TAG = "#NEEDS_HINT";

    private const char TypeMark = '#';

    public RecipeTuple(RecipesAssetData row)
    {
        neededIngredients = [.. row.Ingredients];
        productSet = [.. row.products];
        tags = [.. row.tags.Where(static tag => tag != HINT_TAG)];
        weight = row.weight;
        productID = row.productId;
        recipeName = row.recipeName;
        numStars = row.numStars;
        categoryName = row.categoryName;
        typeCount = neededIngredients.Count(static entry => entry.Contains(TypeMark));
        spawnProducts = [.. productSet.Where(product => !neededIngredients.Contains(product))];
        destroyIngredients = [.. neededIngredients.Where(entry => !productSet.Contains(entry))];
    }

    /// <summary>Names of food, or "#" and a type for any food of this type.</summary>
    public List<string> neededIngredients { get; }

    /// <summary>The templates of everything that exists afterwards.</summary>
    public List<string> productSet { get; }

    public int weight { get; }

    public List<string> tags { get; }

    public bool isTagged => tags.Count > 0;

    /// <summary>The dish's id in save files.</summary>
    public string productID { get; }

    public string recipeName { get; }

    public string categoryName { get; }

    public int numStars { get; }

    /// <summary>The number of ingredients that are types.</summary>
    public int typeCount { get; }

    /// <summary>The ingredients that are used up.</summary>
    public List<string> destroyIngredients { get; }

    /// <summary>The templates that are created.</summary>
    public List<string> spawnProducts { get; }

    /// <summary>
    /// Whether the recipe needs exactly these ingredients, and the caller can make it:
    /// a dropped ingredient, something tapped or snapped, or a cooking range.
    /// </summary>
    public bool CheckIngredients(IReadOnlyList<Ingredient> ingredients, Component? callerObject)
    {
        if (neededIngredients.Count != ingredients.Count) return false;
        foreach (var ingredient in ingredients)
            if (!CanBeMadeBy(callerObject, ingredient)) return false;
        foreach (var entry in neededIngredients)
            if (!IsAmong(entry, ingredients)) return false;
        return CountMatchedByType(ingredients) == typeCount;
    }

    /// <summary>Whether the recipe uses up this food. Characters are never used up.</summary>
    public bool UsesUp(Ingredient ingredient)
    {
        if (ingredient.Character is not null) return false;
        foreach (var entry in destroyIngredients)
            if (entry == ingredient.ingredientName || IsTypeOf(entry, ingredient)) return true;
        return false;
    }

    private bool CanBeMadeBy(Component? caller, Ingredient ingredient) => caller switch
    {
        Tappable => !isTagged,
        Snappable => tags.Contains(SNAPPABLE_TAG),
        CookingRange range => tags.Contains(range.RangeTag) && range.Contains(ingredient),
        Ingredient => !ingredient.IsInsideRange && !isTagged,
        _ => true,
    };

    private static bool IsAmong(string entry, IReadOnlyList<Ingredient> ingredients)
    {
        foreach (var ingredient in ingredients)
            if (entry.StartsWith(TypeMark) ? IsTypeOf(entry, ingredient) : entry == ingredient.ingredientName) return true;
        return false;
    }

    private int CountMatchedByType(IReadOnlyList<Ingredient> ingredients)
    {
        var count = 0;
        foreach (var ingredient in ingredients)
            if (neededIngredients.Exists(entry => IsTypeOf(entry, ingredient))) count++;
        return count;
    }

    private static bool IsTypeOf(string entry, Ingredient ingredient) =>
        ingredient.ingredientType.Length > 0 && entry.StartsWith(TypeMark) && entry.AsSpan(1).SequenceEqual(ingredient.ingredientType);
}
