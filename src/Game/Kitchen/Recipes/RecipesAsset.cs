/*
 * Holds the recipe rows that RecipeBook turns into recipes, and lets the content check find names
 * in them that lead nowhere. FindFaults is an iterator, so nothing is checked until its result is
 * enumerated, and each distinct bad name gives one message.
 */
using Engine.Content;
using Engine.Objects;
using Game.App.Storing;
using Game.Kitchen.Collections;

namespace Game.Kitchen.Recipes;

/// <summary>A recipe table, of the game or of a pack.</summary>
public sealed class RecipesAsset : Asset, IContentChecked
{
    [Setup] public RecipesAssetData[] dataArray = [];

    /// <summary>Replaces the rows by those in a JSON text, for people who write recipes elsewhere.</summary>
    public void UpdateRecipes(string json) => SerDes.DeserializeFileContentsOverwrite(json, this, SerDes.EncodingType.JSON);

    IEnumerable<string> IContentChecked.FindFaults(bool isInScene)
    {
        foreach (var product in dataArray.SelectMany(static row => row.products).Distinct())
            if (!Assets.Exists<SceneObject>(product)) yield return $"There is no template for the product \"{product}\" of a recipe";

        // Collects what an ingredient entry may say: for a template with the name Egg and the type
        // Food, both "Egg" and "#Food". The character type is added by hand, so it is accepted
        // even if no template has it.
        var known = Assets.GetKeys<SceneObject>().Select(static key => Assets.Get<SceneObject>(key).Get<Ingredient>()).OfType<Ingredient>()
            .SelectMany(static ingredient => new[] { ingredient.ingredientName, $"#{ingredient.ingredientType}" })
            .Append($"#{Ingredient.CharacterType}").ToHashSet();
        foreach (var entry in dataArray.SelectMany(static row => row.Ingredients).Distinct())
            if (!known.Contains(entry)) yield return $"No template has an Ingredient with the name or #type \"{entry}\"";

        var books = Assets.GetKeys<UnlockedCollectionsItemList>().Select(Assets.Get<UnlockedCollectionsItemList>).ToList();
        // Rows without a productId need no page. For the others, one book with the page is enough.
        foreach (var page in dataArray.Where(static row => row.productId != "").Select(static row => row.categoryName).Distinct())
            if (!books.Exists(book => book.HasPage(page))) yield return $"The book has no page \"{page}\" in its collectionListOrder";
    }
}
