using Game.Tests.Behaviours;

namespace Game.Tests.Kitchen;

public sealed class RandomCookingTests
{
    [Theory]
    [InlineData("Serialized_Home")]
    [InlineData("Serialized_Cafe")]
    [InlineData("Serialized_GrandmaDownstairs")]
    public void Food_is_never_left_hanging_hidden_doubled_or_torn_out_of_a_hand(string kitchen)
    {
        var (games, made) = (Luck.Games(few: 1, many: 100).ToList(), 0);
        foreach (var seed in games)
        {
            using var child = new HungryChild(kitchen, Playroom.GameContent, seed);
            child.Cook(120);
            child.ComeBackTomorrow();
            Assert.True(child.Disappointments.Count == 0, $"Game {seed}:\n{string.Join("\n", child.Disappointments)}");
            made += child.Made;
        }
        Assert.True(Luck.IsOneGame || made > 3 * games.Count, $"She made only {made} things");
    }
}
