namespace Game.Tests.Childhood;

/// <summary>
/// Plays a whole childhood: all places, new friends, restarts, crashes, full disks, damaged files and drives that are pulled out.
/// Whatever was saved once must be there the next time, and in one place only.
/// </summary>
public sealed class ChildhoodTests
{
    [Fact]
    public void Saved_data_survives_long_play_with_crashes_full_disks_and_damaged_files()
    {
        RandomGames.Play(few: 1, many: 100, seed =>
        {
            using var life = new RandomLife(seed);
            life.Run(days: RandomGames.IsLong ? 60 : 12);
        });
    }
}
