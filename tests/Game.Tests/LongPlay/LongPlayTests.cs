namespace Game.Tests.LongPlay;

/// <summary>
/// Plays at random for a long time: in all places, with new friends, restarts, crashes, full disks, damaged files and removed drives.
/// Whatever was saved must still be there after a restart, and in one place only.
/// </summary>
public sealed class LongPlayTests
{
    /// <summary>Each game is a test of its own, so that several processes can share them.</summary>
    public static TheoryData<int> Seeds() => [.. RandomGames.Games(few: 1, many: 100)];

    [Theory]
    [MemberData(nameof(Seeds))]
    public void Saved_data_survives_long_play_with_crashes_full_disks_and_damaged_files(int seed)
    {
        using var life = new RandomLongPlay(seed);
        life.Run(days: RandomGames.IsLong ? 60 : 12);
    }
}
