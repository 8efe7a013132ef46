/*
 * Tests that SafeFile replaces files completely or not at all, alone and in groups. The new
 * content goes to a hidden neighbour such as ".Home_gameData.new" before it takes the final name,
 * and a list named ".unfinished" tells the next start which group still has to be put in place.
 * The tests create these leftovers by hand and call data.Restart, which opens the folder again and
 * so triggers the recovery.
 */
using Engine.Storage;

namespace Engine.Tests.Storage;

public sealed class SafeFileTests : IDisposable
{
    private readonly TemporaryData data = new();

    public void Dispose() => data.Dispose();

    private string RoomFile => Path.Combine(data.Folder, "Home_gameData");

    [Fact]
    public void Writing_a_shorter_file_replaces_the_longer_file_completely()
    {
        SafeFile.Write(RoomFile, "a longer content"u8);
        SafeFile.Write(RoomFile, "short"u8);

        Assert.Equal("short", File.ReadAllText(RoomFile));
        Assert.Equal(["Home_gameData"], data.Files());
    }

    [Fact]
    public void A_leftover_temporary_file_does_not_affect_the_next_write()
    {
        // The leftover is longer than the next content, so a write that reused the file without
        // shortening it would leave the old tail behind "a room".
        File.WriteAllText(Path.Combine(data.Folder, ".Home_gameData.new"), "half a room, and longer than the next one");

        SafeFile.Write(RoomFile, "a room"u8);

        Assert.Equal("a room", File.ReadAllText(RoomFile));
        Assert.Equal(["Home_gameData"], data.Files());
    }

    [Fact]
    public void A_failed_write_throws_and_keeps_the_old_content()
    {
        // A folder that isn't empty at the target's path can't be replaced by a file, so the write
        // fails at its last step.
        Directory.CreateDirectory(Path.Combine(RoomFile, "something"));

        Assert.ThrowsAny<Exception>(() => SafeFile.Write(RoomFile, "new"u8));

        Assert.True(Directory.Exists(Path.Combine(RoomFile, "something")));
        // The temporary file must be gone after the failure too, not just the target unchanged.
        Assert.Empty(data.Files());
    }

    /// <summary>
    /// The list decides the outcome. Without it the new files may be incomplete, as the picture
    /// with "ne" for "new" is, so they are dropped and the old ones stay. With it they were written
    /// completely, so the start finishes the move. Names in the list are separated by \0, and a
    /// list with the final names instead of the temporary ones must work as well.
    /// </summary>
    [Theory]
    [InlineData("killed before all were written", "old", "old", "new", "ne")]
    [InlineData(
        "killed before the first was put in its place", "new", "new", "new", "new", ".Home_gameData.new\0SavedPictures/.Zoe.png.new")]
    [InlineData("killed before the last was put in its place", "new", "new", null, "new", ".Home_gameData.new\0SavedPictures/.Zoe.png.new")]
    [InlineData(
        "an older game, killed before the first was put in its place", "new", "new", "new", "new", "Home_gameData\0SavedPictures/Zoe.png")]
    public void After_a_kill_files_written_together_are_either_all_old_or_all_new(
        string _, string expectedRoom, string expectedPicture, string? newRoomFile, string newPictureFile, string? list = null)
    {
        var picture = Path.Combine(Directory.CreateDirectory(Path.Combine(data.Folder, "SavedPictures")).FullName, "Zoe.png");
        SafeFile.WriteTogether((RoomFile, "old"u8.ToArray()), (picture, "old"u8.ToArray()));
        Assert.Equal(["Home_gameData", "SavedPictures/Zoe.png"], data.Files());

        // Null stands for a room file that was already moved: its final name holds the new content
        // and its temporary file is gone, although the list still names it. Recovery has to accept
        // that.
        if (newRoomFile is null) File.WriteAllText(RoomFile, "new");
        else File.WriteAllText(Path.Combine(data.Folder, ".Home_gameData.new"), newRoomFile);
        File.WriteAllText(Path.Combine(data.Folder, "SavedPictures", ".Zoe.png.new"), newPictureFile);
        if (list is not null) File.WriteAllText(Path.Combine(data.Folder, ".unfinished"), list);
        data.Restart();

        Assert.Equal((expectedRoom, expectedPicture), (File.ReadAllText(RoomFile), File.ReadAllText(picture)));
        Assert.Equal(["Home_gameData", "SavedPictures/Zoe.png"], data.Files());
    }

    [Fact]
    public void A_group_write_blocked_by_one_file_is_completed_at_the_next_start()
    {
        var people = Path.Combine(data.Folder, "characterData");
        Directory.CreateDirectory(Path.Combine(people, "in the way"));

        // Here the exception doesn't mean that nothing was saved: the new contents must stay on
        // the disk with their list, so that the restart can finish once the folder in the way is
        // gone.
        Assert.ThrowsAny<Exception>(() => SafeFile.WriteTogether((RoomFile, "new"u8.ToArray()), (people, "new"u8.ToArray())));
        Directory.Delete(people, true);
        data.Restart();

        Assert.Equal(("new", "new"), (File.ReadAllText(RoomFile), File.ReadAllText(people)));
    }

    [Fact]
    public void Damaged_files_are_all_kept()
    {
        // The second round finds the name "Home_gameData.damaged" taken and has to pick
        // "Home_gameData.damaged2" rather than overwrite the first copy.
        foreach (var content in new[] { "first", "second" })
        {
            File.WriteAllText(RoomFile, content);
            SafeFile.RenameDamaged(RoomFile, "a test");
        }

        Assert.Equal(["Home_gameData.damaged", "Home_gameData.damaged2"], data.Files());
        Assert.Equal("first", File.ReadAllText($"{RoomFile}.damaged"));
    }
}
