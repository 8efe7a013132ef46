using Game.Tests.Behaviours;

namespace Game.Tests.Kitchen;

public sealed class RandomCookingTests
{
    [Theory]
    [InlineData("Serialized_Home")]
    [InlineData("Serialized_Cafe")]
    [InlineData("Serialized_GrandmaDownstairs")]
    public void Random_cooking_never_leaves_food_floating_hidden_duplicated_or_pulled_from_a_hand(string kitchen)
    {
        var (games, made) = (RandomGames.Games(few: 1, many: 100).ToList(), 0);
        foreach (var seed in games)
        {
            using var child = new RandomCook(kitchen, Playroom.GameContent, seed);
            child.Cook(120);
            child.ComeBackTomorrow();
            Assert.True(child.Failures.Count == 0, $"Game {seed}:\n{string.Join("\n", child.Failures)}");
            made += child.Made;
        }
        Assert.True(RandomGames.IsSingleGame || made > 3 * games.Count, $"She made only {made} things");
    }
}
