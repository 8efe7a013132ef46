/*
 * Plays random cooking games in three kitchens, restarts each one after cooking, and reports the
 * seed together with the failures the game collected.
 */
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
        var games = RandomGames.Games(few: 1, many: 100).ToList();
        var dishes = 0;
        foreach (var seed in games)
        {
            using var cook = new RandomCook(kitchen, Playroom.GameContent, seed);
            cook.Cook(120);
            cook.Restart();
            Assert.True(cook.Failures.Count == 0, $"Game {seed}:\n{string.Join("\n", cook.Failures)}");
            dishes += cook.DishCount;
        }
        // Requires more than three dishes per game on average, so that games that hardly cook
        // can't pass. A single game is exempt.
        Assert.True(RandomGames.IsSingleGame || dishes > 3 * games.Count, $"Only {dishes} dishes were made");
    }
}
