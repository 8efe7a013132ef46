/*
 * Checks that HoldCounter.Any stays true as long as at least one component has a hold, and that a
 * component loses its hold when it is hidden, disabled or destroyed. Changed passes its values to
 * a list, so a test can see how often it was raised.
 */
using Engine.Objects;
using Engine.Platform;

namespace Engine.Tests.Objects;

public sealed class HoldCounterTests : IDisposable
{
    /// <summary>
    /// Field initializers run from top to bottom, so the game exists before the workers are made.
    /// </summary>
    private readonly HeadlessGame game = new();
    private readonly HoldCounter holds = new();
    private readonly List<bool> received = [];
    private readonly Worker first = new SceneObject("First").Add<Worker>();
    private readonly Worker second = new SceneObject("Second").Add<Worker>();

    public HoldCounterTests() => holds.Changed += received.Add;

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_lock_lasts_until_the_last_hold_is_released()
    {
        holds.Add(first);
        holds.Add(second);
        holds.Remove(first);
        Assert.True(holds.Any);
        holds.Remove(second);
        // Four calls give two events, as only the first hold and the last release change Any.
        Assert.Equal([true, false], received);
    }

    [Theory]
    [InlineData("hidden")]
    [InlineData("disabled")]
    [InlineData("destroyed")]
    public void A_hidden_disabled_or_destroyed_component_releases_its_hold_for_good(string how)
    {
        holds.Add(first);

        if (how == "hidden") first.Object.Active = false;
        if (how == "disabled") first.Enabled = false;
        if (how == "destroyed") first.Object.Destroy();
        // Needed for the "destroyed" case, since Destroy takes effect at the end of the frame.
        game.RunFrame();
        Assert.False(holds.Any);

        if (how != "destroyed")
        {
            // Coming back must not bring the old hold back.
            first.Object.Active = true;
            first.Enabled = true;
        }
        Assert.False(holds.Any);
    }

    [Fact]
    public void A_hidden_component_cannot_take_a_hold()
    {
        first.Object.Active = false;
        holds.Add(first);
        Assert.False(holds.Any);
    }
}
