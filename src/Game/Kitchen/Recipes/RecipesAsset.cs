using Engine.Objects;
using Game.App.Storing;

namespace Game.Kitchen.Recipes;

/// <summary>A recipe table, of the game or of a pack.</summary>
public sealed class RecipesAsset : Asset
{
    [Setup] public RecipesAssetData[] dataArray = [];

    /// <summary>Takes its lines from a text; for those who write recipes elsewhere.</summary>
    public void UpdateRecipes(string json) => SerDes.DeserializeFileContentsOverwrite(json, this, SerDes.EncodingType.JSON);
}
