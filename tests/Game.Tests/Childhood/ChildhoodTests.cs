namespace Game.Tests.Childhood;

/// <summary>
/// Plays a whole childhood: all places, new friends, restarts, crashes, full disks, damaged files and drives that are pulled out.
/// Whatever was saved once must be there the next time, and in one place only.
/// </summary>
public sealed class ChildhoodTests
{
    [Fact]
    public void Nothing_is_ever_lost()
    {
        Luck.Play(few: 1, many: 100, seed =>
        {
            using var life = new Life(seed);
            life.Live(days: Luck.IsLong ? 60 : 12);
        });
    }
}
