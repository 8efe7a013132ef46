namespace Game.Tests.Childhood;

/// <summary>
/// A whole childhood: through all places, with friends who come along, nights, crashes, full disks, damaged files and drives that are pulled out.
/// Whatever has been saved once is there the next time, and in one place only.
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
