using Engine.Content;
using Engine.Objects;
using Game.App.Storing;

namespace Game.Kitchen.Recipes;

/// <summary>A recipe table, of the game or of a pack.</summary>
public sealed class RecipesAsset : Asset, IContentChecked
{
    [Setup] public RecipesAssetData[] dataArray = [];

    /// <summary>Replaces the rows by those in a JSON text, for people who write recipes elsewhere.</summary>
    public void UpdateRecipes(string json) => SerDes.DeserializeFileContentsOverwrite(json, this, SerDes.EncodingType.JSON);

    IEnumerable<string> IContentChecked.FindFaults(bool isInScene) =>
        dataArray.SelectMany(static row => row.products).Distinct().Where(static product => !Assets.Exists<SceneObject>(product))
            .Select(static product => $"There is no template for the product \"{product}\" of a recipe");
}
