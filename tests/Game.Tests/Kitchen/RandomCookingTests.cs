using Game.Tests.Behaviours;

namespace Game.Tests.Kitchen;

public sealed class RandomCookingTests
{
    private static readonly int Games = Environment.GetEnvironmentVariable("LONG_CHECK") is null ? 1 : 100;

    [Theory]
    [InlineData("Serialized_Home")]
    [InlineData("Serialized_Cafe")]
    [InlineData("Serialized_GrandmaDownstairs")]
    public void Food_is_never_left_hanging_hidden_doubled_or_torn_out_of_a_hand(string kitchen)
    {
        var made = 0;
        for (var luck = 0; luck < Games; luck++)
        {
            using var child = new HungryChild(kitchen, Playroom.GameContent, luck);
            child.Cook(120);
            child.ComeBackTomorrow();
            Assert.True(child.Disappointments.Count == 0, $"With luck {luck}:\n{string.Join("\n", child.Disappointments)}");
            made += child.Made;
        }
        Assert.True(made > 3 * Games, $"She made only {made} things");
    }
}
