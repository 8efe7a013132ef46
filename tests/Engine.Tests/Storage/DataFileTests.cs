using System.Runtime.InteropServices;
using System.Text;
using Engine.Storage;

namespace Engine.Tests.Storage;

public sealed class DataFileTests : IDisposable
{
    private readonly TemporaryData data = new();

    public void Dispose() => data.Dispose();

    private string RoomFile => Path.Combine(data.Folder, "Home_gameData");

    private string CharactersFile => Path.Combine(data.Folder, "characterData");

    private string[] IdentityFiles => Directory.GetFiles(Path.Combine(data.Folder, Settings.FolderName), ".folder-*");

    /// <summary>
    /// A room and the characters in it belong together: while the room can't be written, the characters who left it have to wait, too.
    /// </summary>
    [Fact]
    public void Failed_writes_are_read_from_memory_and_written_later()
    {
        var notifications = 0;
        DataFile.WriteFailed += Count;
        DataFile.WriteTogether((RoomFile, "old"u8.ToArray()), (CharactersFile, "old"u8.ToArray()));
        var blockingFolder = Directory.CreateDirectory(Path.Combine(data.Folder, ".Home_gameData.new"));

        DataFile.WriteTogether((RoomFile, "first"u8.ToArray()), (CharactersFile, "first"u8.ToArray()));
        DataFile.WriteTogether((RoomFile, "last"u8.ToArray()), (CharactersFile, "last"u8.ToArray()));
        DataFile.Write(CharactersFile, "later"u8.ToArray());

        Assert.Equal(("last", "later", 1), (Read(RoomFile), Read(CharactersFile), notifications));
        Assert.Equal(("old", "old"), (File.ReadAllText(RoomFile), File.ReadAllText(CharactersFile)));
        blockingFolder.Delete();
        DataFile.Flush();
        Assert.Equal(("last", "later", 1), (File.ReadAllText(RoomFile), File.ReadAllText(CharactersFile), data.Warnings.Count));
        DataFile.WriteFailed -= Count;

        void Count() => notifications++;
    }

    /// <summary>
    /// A virus scanner holds the characters' file open. Whatever is saved meanwhile,
    /// and whenever the game is killed, no character may be in two places.
    /// </summary>
    [Theory]
    [InlineData("new", false)]
    [InlineData("newer", true)]
    public void Files_saved_together_match_after_a_kill_even_if_one_was_locked(string expected, bool isSavedAgain)
    {
        DataFile.WriteTogether((RoomFile, "old"u8.ToArray()), (CharactersFile, "old"u8.ToArray()));
        File.Delete(CharactersFile);
        var blockingFolder = Directory.CreateDirectory(Path.Combine(CharactersFile, "in the way"));
        DataFile.WriteTogether((RoomFile, "new"u8.ToArray()), (CharactersFile, "new"u8.ToArray()));
        if (isSavedAgain) DataFile.WriteTogether((RoomFile, "newer"u8.ToArray()), (CharactersFile, "newer"u8.ToArray()));
        DataFile.WriteTogether(
            (Path.Combine(data.Folder, "wishes"), "all"u8.ToArray()), (Path.Combine(data.Folder, "presents"), "all"u8.ToArray()));

        data.Restart();
        Assert.Equal((expected, expected), (Read(RoomFile), Read(CharactersFile)));

        blockingFolder.Parent!.Delete(recursive: true);
        data.Restart();
        Assert.Equal((expected, expected), (File.ReadAllText(RoomFile), File.ReadAllText(CharactersFile)));
        Assert.Equal(["Home_gameData", "characterData", "presents", "wishes"], data.Files());
    }

    [Fact]
    public void Deleting_a_file_discards_its_unfinished_saves()
    {
        var blockingFolder = Directory.CreateDirectory(CharactersFile);
        DataFile.WriteTogether((RoomFile, "new"u8.ToArray()), (CharactersFile, "new"u8.ToArray()));
        blockingFolder.Delete();
        DataFile.Delete(CharactersFile);
        File.WriteAllText(Path.Combine(data.Folder, ".characterData.new"), "ne"); // the next save was killed while writing

        data.Restart();
        Assert.Equal(["Home_gameData"], data.Files());
    }

    /// <summary>A player who ends the game while the disk is full must keep the old photo.</summary>
    [Fact]
    public void A_file_is_deleted_only_after_its_replacement_has_been_written()
    {
        DataFile.Write(RoomFile, "old"u8.ToArray());
        var blockingFolder = Directory.CreateDirectory(Path.Combine(data.Folder, ".characterData.new"));

        DataFile.WriteTogether(() =>
        {
            DataFile.Write(CharactersFile, "new"u8.ToArray());
            DataFile.Delete(RoomFile);
        });

        Assert.Equal([CharactersFile], DataFile.FilesIn(data.Folder));
        Assert.Equal((false, "", "old"), (DataFile.Exists(RoomFile), Read(RoomFile), File.ReadAllText(RoomFile)));
        blockingFolder.Delete();
        DataFile.Flush();
        Assert.Equal(["characterData"], data.Files());
    }

    [Fact]
    public void A_group_save_that_throws_writes_none_of_its_files()
    {
        DataFile.WriteTogether(() =>
        {
            Save("older");
            Save("old");
        });

        Assert.Throws<InvalidDataException>(() => DataFile.WriteTogether(() =>
        {
            Save("half");
            throw new InvalidDataException();
        }));
        Assert.Equal(("old", "old"), (Read(RoomFile), Read(CharactersFile)));
        DataFile.Write(RoomFile, "new"u8.ToArray());

        Assert.Equal(("new", "old"), (File.ReadAllText(RoomFile), File.ReadAllText(CharactersFile)));

        void Save(string text)
        {
            foreach (var file in new[] { RoomFile, CharactersFile }) DataFile.Write(file, Encoding.UTF8.GetBytes(text));
        }
    }

    [Fact]
    public void A_file_that_could_not_be_read_is_kept_beside_its_replacement()
    {
        File.WriteAllText(RoomFile, "treasure");
        using (new FileStream(RoomFile, FileMode.Open, FileAccess.ReadWrite, FileShare.None)) Assert.Equal("", Read(RoomFile));

        DataFile.Write(RoomFile, "new"u8.ToArray());

        Assert.Equal(("new", "treasure"), (File.ReadAllText(RoomFile), File.ReadAllText($"{RoomFile}.damaged")));
    }

    /// <summary>A name with one wrong letter looks valid, but no character has it.</summary>
    [Theory]
    [InlineData("Ann sleeps", "Anm sleeps", "Ann sleeps")]
    [InlineData("Ann sleeps", "", "Ann sleeps")]
    [InlineData("Ann sleeps", "Ben sleeps", "Ben sleeps")] // somebody has changed the file on purpose
    [InlineData("Ann sleeps", "Ann slee", "Ann slee")]
    public void An_empty_file_or_a_single_wrong_byte_is_repaired_from_the_backup(string written, string found, string read)
    {
        DataFile.Write(RoomFile, Encoding.UTF8.GetBytes(written));
        File.WriteAllText(RoomFile, found);

        Assert.Equal((read, read), (Read(RoomFile), File.ReadAllText(RoomFile)));
        Assert.Empty(data.Warnings);
    }

    [Fact]
    public void Backups_are_deleted_to_make_room_on_a_full_disk()
    {
        if (!OperatingSystem.IsLinux()) return; // only Linux has a file that is always full
        DataFile.WriteTogether((RoomFile, "old"u8.ToArray()), (CharactersFile, "old"u8.ToArray()));
        File.CreateSymbolicLink(Path.Combine(data.Folder, ".Home_gameData.new"), "/dev/full");
        DataFile.Write(RoomFile, "new"u8.ToArray());
        File.WriteAllText(CharactersFile, "???");
        Assert.False(DataFile.RecoverFromBackup(CharactersFile, "its copy is gone"));

        DataFile.Flush();
        Assert.Equal("new", File.ReadAllText(RoomFile));
    }

    /// <summary>The copy of the old state is the only one until the disk has room again.</summary>
    [Fact]
    public void A_failed_write_does_not_delete_the_backup_of_the_old_state()
    {
        DataFile.Write(RoomFile, "old"u8.ToArray());
        Directory.CreateDirectory(Path.Combine(data.Folder, ".Home_gameData.new"));
        DataFile.Write(RoomFile, "new"u8.ToArray());
        File.WriteAllText(RoomFile, "odd");
        data.Restart();
        Assert.Equal("old", Read(RoomFile));
    }

    /// <summary>
    /// The game may be killed after writing a new state, but before copying it. A small change then looks like a damaged byte.
    /// </summary>
    [Fact]
    public void A_small_change_newer_than_the_backup_is_not_undone()
    {
        DataFile.Write(RoomFile, "cup at 1"u8.ToArray());
        SafeFile.Write(RoomFile, "cup at 2"u8);
        data.Restart();
        Assert.Equal("cup at 2", Read(RoomFile));
    }

    /// <summary>Photos are written once and read for years, so files from older games need a copy as well.</summary>
    [Fact]
    public void Reading_a_file_from_an_older_game_creates_its_backup()
    {
        File.WriteAllText(RoomFile, "Ann sleeps");
        Read(RoomFile);
        File.WriteAllText(RoomFile, "Anm sleeps");
        Assert.Equal("Ann sleeps", Read(RoomFile));
    }

    [Fact]
    public void An_unreadable_file_is_replaced_by_its_backup_unless_that_is_unreadable_too()
    {
        DataFile.Write(RoomFile, "first"u8.ToArray());
        DataFile.Write(RoomFile, "last"u8.ToArray());
        File.WriteAllText(RoomFile, "???");

        Assert.True(DataFile.RecoverFromBackup(RoomFile, "it makes no sense"));
        Assert.Equal(("last", "???"), (File.ReadAllText(RoomFile), File.ReadAllText($"{RoomFile}.damaged")));
        Assert.False(DataFile.RecoverFromBackup(RoomFile, "it makes no sense"));
        Assert.Equal(["Home_gameData.damaged", "Home_gameData.damaged2"], data.Files());
    }

    /// <summary>While a place is being saved, the next one already reads where the characters are.</summary>
    [Fact]
    public async Task Repairing_a_file_does_not_overwrite_a_save_made_meanwhile()
    {
        DataFile.Write(RoomFile, "old"u8.ToArray());
        File.WriteAllText(RoomFile, "???");

        var saving = Task.CompletedTask;
        DataFile.Read(RoomFile, isDamaged: _ =>
        {
            saving = Task.Run(() => DataFile.Write(RoomFile, "new"u8.ToArray()));
            saving.Wait(TimeSpan.FromSeconds(0.2));
            return true;
        });
        await saving;

        Assert.Equal(("new", "new"), (Read(RoomFile), File.ReadAllText(RoomFile)));
    }

    /// <summary>
    /// A new file of the same name has nothing to do with the deleted or renamed one, and mustn't be repaired from its copy.
    /// </summary>
    [Fact]
    public void The_backup_of_a_deleted_or_renamed_file_is_never_used_for_a_new_file()
    {
        DataFile.Write(RoomFile, "old"u8.ToArray());
        DataFile.Move(RoomFile, CharactersFile);
        File.WriteAllText(RoomFile, "???");
        Assert.False(DataFile.RecoverFromBackup(RoomFile, "it makes no sense"));

        File.WriteAllText(CharactersFile, "???");
        Assert.True(DataFile.RecoverFromBackup(CharactersFile, "it makes no sense"));
        DataFile.Delete(CharactersFile);
        File.WriteAllText(CharactersFile, "???");
        Assert.False(DataFile.RecoverFromBackup(CharactersFile, "it makes no sense"));

        DataFile.Write(RoomFile, "old"u8.ToArray());
        File.Delete(RoomFile); // an adult deleted the file
        DataFile.CreateEmpty(RoomFile);
        Assert.Equal("", Read(RoomFile));

        DataFile.Write(RoomFile, "old"u8.ToArray());
        File.Delete(RoomFile);
        data.Restart();
        File.WriteAllText(RoomFile, "???");
        Assert.False(DataFile.RecoverFromBackup(RoomFile, "it makes no sense"));
    }

    /// <summary>A scene's new picture has the same file name as the last one, but may have another size.</summary>
    [Fact]
    public void The_first_and_last_bytes_of_a_file_are_those_written_last()
    {
        DataFile.Write(RoomFile, "old"u8.ToArray());
        Assert.Equal("od"u8, DataFile.ReadEnds(RoomFile, 1, 1));

        DataFile.Write(RoomFile, "newer"u8.ToArray());
        Assert.Equal("nr"u8, DataFile.ReadEnds(RoomFile, 1, 1));

        DataFile.Move(RoomFile, CharactersFile);
        Assert.Equal("", Encoding.UTF8.GetString(DataFile.ReadEnds(RoomFile, 1, 1)));
        Assert.Equal("nr"u8, DataFile.ReadEnds(CharactersFile, 1, 1));

        DataFile.Delete(CharactersFile);
        Assert.Equal("", Encoding.UTF8.GetString(DataFile.ReadEnds(CharactersFile, 1, 1)));
    }

    /// <summary>A parent may restore a photo from a backup, or delete one, while the game is running.</summary>
    [Fact]
    public void The_first_and_last_bytes_are_read_again_after_another_program_has_changed_the_file()
    {
        DataFile.Write(RoomFile, "old"u8.ToArray());
        Assert.Equal("od"u8, DataFile.ReadEnds(RoomFile, 1, 1));
        Assert.Equal("old"u8, DataFile.ReadEnds(RoomFile, 1, 2));
        File.WriteAllText(RoomFile, "restored");
        Assert.Equal("rd"u8, DataFile.ReadEnds(RoomFile, 1, 1));
        File.Delete(RoomFile);
        Assert.Empty(DataFile.ReadEnds(RoomFile, 1, 1));
    }

    /// <summary>A photo that a full disk can't take yet may have another size than the old one on the disk.</summary>
    [Fact]
    public void The_first_and_last_bytes_of_a_file_whose_new_content_is_not_written_yet_are_unknown()
    {
        DataFile.Write(RoomFile, "old"u8.ToArray());
        Directory.CreateDirectory(Path.Combine(data.Folder, ".Home_gameData.new"));
        DataFile.Write(RoomFile, "newer"u8.ToArray());
        Assert.Empty(DataFile.ReadEnds(RoomFile, 1, 1));
    }

    [Fact]
    public void Files_deleted_together_leave_no_backups_behind()
    {
        DataFile.WriteTogether((RoomFile, "old"u8.ToArray()), (CharactersFile, "old"u8.ToArray()));
        DataFile.DeleteTogether([RoomFile, CharactersFile]);
        Assert.Equal(IdentityFiles, Directory.GetFiles(data.Folder, "*", SearchOption.AllDirectories));
    }

    /// <summary>From the first failed access on, the game can't know what is on the drive, and mustn't change it.</summary>
    [Theory]
    [InlineData("read")]
    [InlineData("look for")]
    [InlineData("list")]
    [InlineData("write")]
    [InlineData("delete")]
    [InlineData("find an empty folder")]
    public void Save_files_on_a_drive_that_was_removed_for_a_moment_are_not_changed(string operation)
    {
        var notifications = 0;
        DataFile.FolderLost += Count;
        DataFile.WriteTogether((RoomFile, "old"u8.ToArray()), (CharactersFile, "old"u8.ToArray()));

        var movedFolder = $"{data.Folder}_pulled_out";
        Directory.Move(data.Folder, movedFolder);
        switch (operation)
        {
            case "read": Read(RoomFile); break;
            case "look for": DataFile.Exists(RoomFile); break;
            case "list": DataFile.FilesIn(data.Folder); break;
            case "write": DataFile.Write(RoomFile, "newer"u8.ToArray()); break;
            case "delete": DataFile.Delete(RoomFile); break;
            case "find an empty folder":
                Directory.CreateDirectory(data.Folder); // the drive's mount point
                DataFile.Write(RoomFile, "newer"u8.ToArray());
                Directory.Delete(data.Folder);
                break;
        }
        DataFile.MakeFolder(Path.Combine(data.Folder, "SavedPictures"));
        Directory.Move(movedFolder, data.Folder);

        DataFile.Write(RoomFile, "new"u8.ToArray());
        DataFile.Move(RoomFile, $"{RoomFile}2");
        DataFile.DeleteTogether([RoomFile, CharactersFile]);
        Assert.False(DataFile.RecoverFromBackup(CharactersFile, "it makes no sense"));
        DataFile.Flush();

        Assert.Equal((false, "new", 1), (DataFile.Exists(RoomFile), Read($"{RoomFile}2"), notifications));
        Assert.Equal(["Home_gameData", "characterData"], data.Files());
        data.Restart();
        Assert.Equal(("old", "old"), (Read(RoomFile), Read(CharactersFile)));
        DataFile.FolderLost -= Count;

        void Count() => notifications++;
    }

    /// <summary>
    /// Home folders may be on a network, as in schools. While it is down, the game can't know whether a file exists, so it has to wait.
    /// </summary>
    [Theory]
    [InlineData("read")]
    [InlineData("look for")]
    [InlineData("list")]
    [InlineData("write")]
    [InlineData("delete")]
    [InlineData("load settings")]
    public async Task File_access_waits_for_a_network_folder_that_is_briefly_unavailable(string operation)
    {
        if (OperatingSystem.IsWindows()) return; // Windows seldom allows symbolic links
        DataFile.Write(RoomFile, "old"u8.ToArray());
        Settings.SetText("House", "old");
        Settings.Flush();

        var movedFolder = $"{data.Folder}_away";
        Directory.Move(data.Folder, movedFolder);
        File.CreateSymbolicLink(data.Folder, data.Folder); // a link to itself makes every access fail
        var back = Task.Run(async () =>
        {
            await Task.Delay(300);
            MakeReachable(data.Folder, movedFolder);
        });

        switch (operation)
        {
            case "read": Assert.Equal("old", Read(RoomFile)); break;
            case "look for": Assert.True(DataFile.Exists(RoomFile)); break;
            case "list": Assert.Equal([RoomFile], DataFile.FilesIn(data.Folder)); break;
            case "write": DataFile.Write(RoomFile, "newer"u8.ToArray()); break;
            case "delete": DataFile.Delete(RoomFile); break;
            case "load settings": Settings.Load(); break;
        }
        await back;
        Assert.Equal("old", Settings.GetText("House"));

        DataFile.Write(CharactersFile, "new"u8.ToArray());
        data.Restart();
        Assert.Equal((operation switch { "write" => "newer", "delete" => "", _ => "old" }, "new"), (Read(RoomFile), Read(CharactersFile)));
        MoveBack(movedFolder, data.Folder);
    }

    /// <summary>Each access to a network that is down may take many seconds to fail, and the game would seem to be frozen.</summary>
    [Fact]
    public void After_waiting_in_vain_for_a_network_no_file_is_accessed_until_the_network_responds()
    {
        if (OperatingSystem.IsWindows()) return; // Windows seldom allows symbolic links
        DataFile.Write(RoomFile, "old"u8.ToArray());
        var settings = Path.Combine(data.Folder, Settings.FolderName);
        var timeout = DataFile.NetworkTimeout;

        Directory.Move(settings, $"{settings}_away");
        File.CreateSymbolicLink(settings, settings); // the file that identifies the folder can't be reached
        try
        {
            DataFile.NetworkTimeout = 200;
            Assert.Equal("", Read(CharactersFile));
            Assert.Equal((false, "", 0), (DataFile.Exists(RoomFile), Read(RoomFile), DataFile.FilesIn(data.Folder).Count));
            DataFile.Write(RoomFile, "new"u8.ToArray());
            Assert.Equal("new", Read(RoomFile));
        }
        finally
        {
            DataFile.NetworkTimeout = timeout;
            File.Delete(settings);
            Directory.Move($"{settings}_away", settings);
        }
        Assert.True(SpinWait.SpinUntil(() => DataFile.FilesIn(data.Folder).Count > 0, TimeSpan.FromSeconds(20)));

        data.Restart();
        Assert.Equal("old", Read(RoomFile));
    }

    /// <summary>Otherwise the next start would find only some of the files that were saved together.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task An_interrupted_save_is_finished_after_a_network_did_not_respond(bool isBackSoon)
    {
        if (OperatingSystem.IsWindows()) return; // Windows seldom allows symbolic links
        var pictures = Directory.CreateDirectory(Path.Combine(data.Folder, "SavedPictures")).FullName;
        var photo = Path.Combine(pictures, "photo.png");
        var blockingFolder = Directory.CreateDirectory(Path.Combine(photo, "in the way"));
        DataFile.WriteTogether((RoomFile, "new"u8.ToArray()), (photo, "new"u8.ToArray()));
        blockingFolder.Parent!.Delete(recursive: true);

        var unreachable = isBackSoon ? data.Folder : pictures;
        var movedFolder = $"{unreachable}_away";
        Directory.Move(unreachable, movedFolder);
        File.CreateSymbolicLink(unreachable, unreachable); // a link to itself makes every access fail

        var finishing = Task.Run(() => SafeFile.Finish(data.Folder));
        if (isBackSoon) await Task.Delay(300);
        else await finishing;
        MakeReachable(unreachable, movedFolder);
        await finishing;

        if (!isBackSoon) data.Restart();
        Assert.Equal("new", File.ReadAllText(photo));
        MoveBack(movedFolder, unreachable);
    }

    /// <summary>
    /// The mount point of a missing drive may contain another data folder: one
    /// from a game without the drive, or the original that was copied to it.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nothing_is_saved_in_the_mount_point_of_a_missing_drive(bool isOriginal)
    {
        var settings = Path.Combine(data.Folder, Settings.FolderName);
        var copiedFiles = isOriginal ? IdentityFiles : [];
        data.Restart();
        DataFile.Write(RoomFile, "old"u8.ToArray());

        var movedFolder = $"{data.Folder}_pulled_out";
        Directory.Move(data.Folder, movedFolder);
        Directory.CreateDirectory(settings);
        foreach (var file in copiedFiles) File.WriteAllText(file, "");

        DataFile.Write(RoomFile, "new"u8.ToArray());
        Assert.Empty(data.Files());

        Directory.Delete(data.Folder, recursive: true);
        Directory.Move(movedFolder, data.Folder);
        DataFile.Write(RoomFile, "new"u8.ToArray());

        data.Restart();

        Assert.Equal("old", Read(RoomFile));
    }

    /// <summary>
    /// Some programs delete empty files. The one by which the game recognises
    /// its folder must survive that, even if a power cut had left it empty.
    /// </summary>
    [Fact]
    public void Saving_still_works_after_empty_files_and_folders_were_deleted()
    {
        File.WriteAllText(Assert.Single(IdentityFiles), "");
        data.Restart();
        data.DeleteEmptyFiles();
        foreach (var folder in Directory.GetDirectories(data.Folder, "*", SearchOption.AllDirectories).Reverse()
            .Where(static folder => Directory.GetFileSystemEntries(folder).Length == 0))
            Directory.Delete(folder);
        DataFile.Write(RoomFile, "new"u8.ToArray());

        data.Restart();

        Assert.Equal("new", Read(RoomFile));
    }

    /// <summary>
    /// With two files by which the folder is recognised, a game on another computer could delete the one that this game looks for.
    /// </summary>
    [Fact]
    public void A_data_folder_with_two_marker_files_keeps_only_one()
    {
        File.Copy(Assert.Single(IdentityFiles), $"{IdentityFiles[0]}2");
        data.Restart();
        Assert.Single(IdentityFiles);
    }

    /// <summary>The game may load the next place in advance just while the drive is missing.</summary>
    [Fact]
    public void Data_read_while_a_drive_was_missing_is_never_saved_on_the_drive()
    {
        var mountPoint = $"{data.Folder}_mount_point";
        var drive = $"{data.Folder}_drive";
        DataFile.Write(RoomFile, "older"u8.ToArray());
        Directory.Move(data.Folder, mountPoint);
        data.Restart();
        DataFile.Write(RoomFile, "old"u8.ToArray());

        Directory.Move(data.Folder, drive);
        Directory.Move(mountPoint, data.Folder);
        Read(RoomFile);
        Directory.Delete(data.Folder, recursive: true);
        Directory.Move(drive, data.Folder);
        DataFile.Write(RoomFile, "older, with a cup"u8.ToArray());

        data.Restart();
        Assert.Equal("old", Read(RoomFile));
    }

    /// <summary>
    /// Lets the link at an unreachable path lead to the moved folder, in one step.
    /// If nothing were at the path for a moment, the game could take the folder for a lost one.
    /// </summary>
    private static void MakeReachable(string path, string movedFolder)
    {
        var newLink = $"{path}_link";
        File.CreateSymbolicLink(newLink, movedFolder);
        Assert.Equal(0, Rename(newLink, path));
    }

    /// <summary>Replaces the link of <see cref="MakeReachable"/> by the folder itself, when no file in it is accessed any more.</summary>
    private static void MoveBack(string movedFolder, string path)
    {
        File.Delete(path);
        Directory.Move(movedFolder, path);
    }

    // File.Move refuses links to folders.
    [DllImport("libc", EntryPoint = "rename")]
    private static extern int Rename(string oldPath, string newPath);

    private static string Read(string path) => Encoding.UTF8.GetString(DataFile.Read(path));
}
