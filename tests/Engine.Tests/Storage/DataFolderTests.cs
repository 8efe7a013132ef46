/*
 * Checks which names DataFolder.Resolve maps to a place in the data folder and which it refuses.
 * Resolve works on the folder opened last, so `data`, which opens a new temporary folder, must
 * exist before a test resolves a name. The cases write "{folder}" for that folder, whose path is
 * known only at run time, and the tests replace it before the call.
 */
using Engine.Platform;
using Engine.Storage;

namespace Engine.Tests.Storage;

public sealed class DataFolderTests : IDisposable
{
    private readonly TemporaryData data = new();

    public void Dispose() => data.Dispose();

    [Theory]
    [InlineData("characterData", "characterData")]
    [InlineData("SavedPictures/Draggable_Bär#1.png", "SavedPictures/Draggable_Bär#1.png")]
    [InlineData("SavedPictures/../Home_gameData", "Home_gameData")]
    [InlineData("{folder}/Home_gameData", "Home_gameData")]
    [InlineData("..hidden", "..hidden")]
    public void File_names_are_resolved_inside_the_data_folder(string name, string place) =>
        Assert.Equal(Path.Combine(data.Folder, place), DataFolder.Resolve(name.Replace("{folder}", data.Folder)));

    /// <summary>
    /// "{folder}2/file" starts with the same characters as the folder but lies beside it, so a bare
    /// prefix comparison would wrongly accept it. The empty name and "." name no file inside the
    /// folder.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData(".")]
    [InlineData("../other")]
    [InlineData("a/../../other")]
    [InlineData("/etc/passwd")]
    [InlineData("{folder}2/file")]
    [InlineData("{folder}/../file")]
    [InlineData("/elsewhere{folder}/file")]
    [InlineData("cut\0off")]
    public void File_names_outside_the_data_folder_are_refused(string name) =>
        Assert.Throws<UnauthorizedAccessException>(() => DataFolder.Resolve(name.Replace("{folder}", data.Folder)));

    /// <summary>A drive's root holds many other files, and <see cref="DataFolder.Resolve"/> would refuse every name in it.</summary>
    [Fact]
    public void The_root_of_a_drive_is_refused_as_data_folder()
    {
        var drive = Path.GetPathRoot(data.Folder)!;
        Assert.Throws<IOException>(() => SingleInstance.TryAcquire(drive)); // this call would be the first to write there
        Assert.Throws<IOException>(() => DataFolder.Open(drive));
        // A refused Open must leave the folder that was open before in use.
        Assert.Equal(data.Folder, DataFolder.Path);
    }
}
