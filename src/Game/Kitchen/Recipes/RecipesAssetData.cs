namespace Game.Kitchen.Recipes;

/// <summary>A row of a recipe table: ingredients and products. The fields' names are part of the file format.</summary>
public sealed class RecipesAssetData
{
    public string ingredient1 = "";
    public string ingredient2 = "";
    public string ingredient3 = "";
    public string ingredient4 = "";
    public string ingredient5 = "";
    public string ingredient6 = "";

    /// <summary>The appliances that the recipe needs, such as a cooking range; empty if it is made by hand.</summary>
    public string[] tags = [];

    /// <summary>Everything that exists afterwards, including ingredients that are kept.</summary>
    public string[] products = [];

    /// <summary>The relative probability if several recipes match.</summary>
    public int weight = 1;

    /// <summary>The dish's id in save files; empty for intermediate products.</summary>
    public string productId = "";

    public string recipeName = "";
    public int numStars = 1;

    /// <summary>The collection that contains the dish.</summary>
    public string categoryName = "";

    internal IEnumerable<string> Ingredients =>
        new[] { ingredient1, ingredient2, ingredient3, ingredient4, ingredient5, ingredient6 }.Where(
            static entry => !string.IsNullOrWhiteSpace(entry));
}
