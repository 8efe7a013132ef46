using Game.App.Services;

namespace Game.Tests.App;

/// <summary>A clock on the wall that a test turns.</summary>
internal sealed class Calendar : TimeProvider
{
    private DateTimeOffset now = System.GetUtcNow();

    /// <summary>The game goes by it until it ends.</summary>
    public Calendar() => OutsideServices.Calendar = this;

    public override DateTimeOffset GetUtcNow() => now;

    public void Begin(int year) => now = new DateTimeOffset(year, 1, 1, 0, 0, 0, TimeSpan.Zero);

    public void Advance(double minutes) => now = now.AddMinutes(minutes);
}
