/*
 * Checks that Holds.Any is true while at least one component holds on, and that hiding, disabling
 * or destroying a component makes it let go. The values of Changed are gathered in a list and
 * compared with the expected turns.
 */
using Engine.Objects;
using Engine.Platform;

namespace Engine.Tests.Objects;

public sealed class HoldsTests : IDisposable
{
    /// <summary>
    /// Has to stay above the workers: initializers run in this order, and the scene objects are
    /// made within the running game.
    /// </summary>
    private readonly HeadlessGame game = new();
    private readonly Holds holds = new();
    private readonly List<bool> heard = [];
    private readonly Worker first = new SceneObject("First").Add<Worker>();
    private readonly Worker second = new SceneObject("Second").Add<Worker>();

    public HoldsTests() => holds.Changed += heard.Add;

    public void Dispose() => game.Dispose();

    [Fact]
    public void It_is_free_when_the_last_of_them_has_let_go()
    {
        holds.Add(first);
        holds.Add(second);
        holds.Remove(first);
        Assert.True(holds.Any);
        holds.Remove(second);
        // The second Add and the first Remove leave Any as it is and so raise nothing.
        Assert.Equal([true, false], heard);
    }

    [Theory]
    [InlineData("hidden")]
    [InlineData("disabled")]
    [InlineData("destroyed")]
    public void Whoever_vanishes_lets_go_for_good(string how)
    {
        holds.Add(first);
        if (how == "hidden") first.Object.Active = false;
        if (how == "disabled") first.Enabled = false;
        if (how == "destroyed") first.Object.Destroy();
        // A destroyed object is only gone once the frame has ended.
        game.RunFrame();
        Assert.False(holds.Any);
        // A worker that returns has to take hold anew.
        if (how != "destroyed") (first.Object.Active, first.Enabled) = (true, true);
        Assert.False(holds.Any);
    }

    [Fact]
    public void Who_is_hidden_cannot_take_hold()
    {
        first.Object.Active = false;
        holds.Add(first);
        Assert.False(holds.Any);
    }
}
