namespace Game.Kitchen.Recipes;

/// <summary>What can be made, and where it stands in the collections.</summary>
public sealed class RecipeTuple
{
    public string productID { get; init; } = "";

    public string recipeName { get; init; } = "";

    public string categoryName { get; init; } = "";

    public int numStars { get; init; } = 1;
}
