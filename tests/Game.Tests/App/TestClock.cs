using Game.App.Services;

namespace Game.Tests.App;

/// <summary>A clock that a test can set.</summary>
internal sealed class TestClock : TimeProvider
{
    private DateTimeOffset now = System.GetUtcNow();

    /// <summary>Replaces the game's clock until the game ends.</summary>
    public TestClock() => ExternalServices.Clock = this;

    public override DateTimeOffset GetUtcNow() => now;

    public void SetYear(int year) => now = new DateTimeOffset(year, 1, 1, 0, 0, 0, TimeSpan.Zero);

    public void Advance(double minutes) => now = now.AddMinutes(minutes);
}
