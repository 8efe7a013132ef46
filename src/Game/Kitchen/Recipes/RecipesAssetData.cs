namespace Game.Kitchen.Recipes;

/// <summary>A line of a recipe table: what goes in, what comes out. The fields' names stand in files.</summary>
public sealed class RecipesAssetData
{
    public string ingredient1 = "";
    public string ingredient2 = "";
    public string ingredient3 = "";
    public string ingredient4 = "";
    public string ingredient5 = "";
    public string ingredient6 = "";

    /// <summary>Who may make it; none for what is made by hand.</summary>
    public string[] tags = [];

    /// <summary>What is there afterwards. What stands among the ingredients as well is kept.</summary>
    public string[] products = [];

    /// <summary>Of several recipes that fit, one with more weight is chosen more often.</summary>
    public int weight = 1;

    /// <summary>The dish's name in players' saves; empty for what is only a step on the way.</summary>
    public string productId = "";

    public string recipeName = "";
    public int numStars = 1;

    /// <summary>The collection that it belongs to.</summary>
    public string categoryName = "";

    internal IEnumerable<string> Ingredients => new[] { ingredient1, ingredient2, ingredient3, ingredient4, ingredient5, ingredient6 }.Where(static entry => !string.IsNullOrWhiteSpace(entry));
}
