/*
 * Tests that settings reach the disk and come back after data.Restart, which stands for a new
 * start of the game. Settings and Host are static, so the tests share them and depend on
 * TemporaryData to open an empty folder first. Values are set, written by Flush, by a pause or by
 * quitting, and read again after the restart.
 */
using Engine.Platform;
using Engine.Storage;

namespace Engine.Tests.Storage;

public sealed class SettingsTests : IDisposable
{
    private readonly TemporaryData data = new();

    public void Dispose() => data.Dispose();

    [Fact]
    public void Settings_of_all_types_survive_a_restart()
    {
        Settings.SetInt("least", int.MinValue);
        Settings.SetFloat("third", 1 / 3f);
        // NaN has no number in standard JSON and differs from itself under ==, but Assert.Equal
        // takes two NaN values as equal.
        Settings.SetFloat("nowhere", float.NaN);
        Settings.SetText("name", "Zoë + \"Bär\" 🐻\n");
        // Half of a surrogate pair can't be encoded as UTF-8. Its value isn't checked afterwards;
        // the point is that it doesn't stop the other settings from being saved.
        Settings.SetText("half a letter", "\ud83d");
        Settings.SetFlag("played", true);
        Settings.SetInt("gone", 1);
        Settings.Delete("gone");
        Settings.Flush();

        data.Restart();

        Assert.Equal(int.MinValue, Settings.GetInt("least"));
        Assert.Equal(1 / 3f, Settings.GetFloat("third"));
        Assert.Equal(float.NaN, Settings.GetFloat("nowhere"));
        Assert.Equal("Zoë + \"Bär\" 🐻\n", Settings.GetText("name"));
        Assert.True(Settings.GetFlag("played"));
        Assert.False(Settings.Has("gone"));
        Assert.Equal(7, Settings.GetInt("never set", 7));
        // A setting of another type counts as missing, so reading the text "name" as a number
        // gives the default.
        Assert.Equal(7, Settings.GetInt("name", 7));
    }

    [Theory]
    [InlineData("")]
    [InlineData("{ \"LastScene\": \"Serial")]
    [InlineData("[1, 2]")]
    [InlineData("\0\0\0\0\0\0\0\0")]
    public void Damaged_settings_are_reset_and_the_damaged_file_is_kept(string damaged)
    {
        Settings.SetInt("a", 1);
        Settings.Flush();
        // Single holds because the settings file is the only one left when backups and the
        // folder's marker are not counted.
        var file = Path.Combine(data.Folder, data.Files().Single());
        File.WriteAllText(file, damaged);
        // With a backup, the settings could be repaired and "a" would come back.
        data.DeleteBackups();

        data.Restart();
        Settings.SetInt("b", 2);
        Settings.Flush();
        // The second restart shows that the settings written after the reset can be read, and that
        // the damage is reported once and not at each start.
        data.Restart();

        Assert.False(Settings.Has("a"));
        Assert.Equal(2, Settings.GetInt("b"));
        Assert.Equal(damaged, File.ReadAllText($"{file}.damaged"));
        Assert.Single(data.Warnings);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Settings_changed_while_pausing_or_quitting_are_saved(bool isPause)
    {
        // A named function, because the same handler must be removed again below: the events are
        // static and would call it in later tests.
        static void SetLastScene() => Settings.SetText("LastScene", "Serialized_Home");
        Host.Paused += SetLastScene;
        Host.Quitting += SetLastScene;
        if (isPause) Host.Pause();
        else Host.SaveBeforeQuitting();
        Host.Paused -= SetLastScene;
        Host.Quitting -= SetLastScene;
        Host.Resume();

        data.Restart();

        Assert.Equal("Serialized_Home", Settings.GetText("LastScene"));
    }

    [Fact]
    public void Settings_that_could_not_be_written_are_written_later()
    {
        // A folder with the name of the temporary file makes the write fail until it is deleted.
        // Flush then logs one warning instead of throwing.
        var blockingFolder = Directory.CreateDirectory(Path.Combine(data.Folder, Settings.FolderName, ".settings.json.new"));
        Settings.SetInt("stars", 12);
        Settings.Flush();
        Assert.Single(data.Warnings);

        blockingFolder.Delete();
        // Nothing has been set since the failure, so this writes the settings only if they are
        // still marked as unsaved.
        DataFolder.Flush();
        data.Restart();

        Assert.Equal(12, Settings.GetInt("stars"));
    }
}
