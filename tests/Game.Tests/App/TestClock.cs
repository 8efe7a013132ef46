using Game.App.Services;

namespace Game.Tests.App;

/// <summary>A clock that stands still until a test sets it.</summary>
internal sealed class TestClock : TimeProvider
{
    private DateTimeOffset now = new(2026, 1, 1, 12, 0, 0, TimeSpan.Zero); // summer time neither begins nor ends on this day

    /// <summary>Replaces the game's clock until the game ends.</summary>
    public TestClock() => ExternalServices.Clock = this;

    public override DateTimeOffset GetUtcNow() => now;

    public void SetYear(int year) => now = new DateTimeOffset(year, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <summary>Moves the clock, to the millisecond: most whole seconds have no exact value in minutes.</summary>
    public void Advance(double minutes) => now = now.AddSeconds(Math.Round(minutes * 60, 3));
}
