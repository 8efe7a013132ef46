using Engine.Storage;

namespace Engine.Tests.Storage;

public sealed class DataFileTests : IDisposable
{
    private readonly TemporaryData data = new();

    public void Dispose() => data.Dispose();

    private string Room => Path.Combine(data.Folder, "Home_gameData");

    private string People => Path.Combine(data.Folder, "characterData");

    /// <summary>Room and people are one: while the room can't be written, the people who left it must wait too.</summary>
    [Fact]
    public void What_a_full_disk_refuses_is_read_from_memory_and_written_later()
    {
        var told = 0;
        DataFile.WriteFailed += Count;
        DataFile.WriteTogether((Room, "old"u8.ToArray()), (People, "old"u8.ToArray()));
        var inTheWay = Directory.CreateDirectory(Path.Combine(data.Folder, ".Home_gameData.new"));

        foreach (var visit in new[] { "first"u8.ToArray(), "last"u8.ToArray() }) DataFile.WriteTogether((Room, visit), (People, visit));
        DataFile.Write(People, "later"u8.ToArray());

        Assert.Equal(("last", "later", 1), (Read(Room), Read(People), told));
        Assert.Equal(("old", "old"), (File.ReadAllText(Room), File.ReadAllText(People)));
        inTheWay.Delete();
        DataFile.Flush();
        Assert.Equal(("last", "later", 1), (File.ReadAllText(Room), File.ReadAllText(People), data.Warnings.Count));
        DataFile.WriteFailed -= Count;

        void Count() => told++;
    }

    /// <summary>Whoever ends the game while the disk is full still has the old photo.</summary>
    [Fact]
    public void What_is_replaced_stays_until_the_new_one_is_on_the_disk()
    {
        DataFile.Write(Room, "old"u8.ToArray());
        var inTheWay = Directory.CreateDirectory(Path.Combine(data.Folder, ".characterData.new"));

        DataFile.WriteTogether(() =>
        {
            DataFile.Write(People, "new"u8.ToArray());
            DataFile.Delete(Room);
        });

        Assert.Equal([People], DataFile.FilesIn(data.Folder));
        Assert.Equal((false, "", "old"), (DataFile.Exists(Room), Read(Room), File.ReadAllText(Room)));
        inTheWay.Delete();
        DataFile.Flush();
        Assert.Equal(["characterData"], data.Files());
    }

    [Fact]
    public void Of_a_save_that_breaks_off_nothing_is_written()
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
        Assert.Equal(("old", "old"), (Read(Room), Read(People)));
        DataFile.Write(Room, "new"u8.ToArray());

        Assert.Equal(("new", "old"), (File.ReadAllText(Room), File.ReadAllText(People)));

        void Save(string text)
        {
            foreach (var file in new[] { Room, People }) DataFile.Write(file, System.Text.Encoding.UTF8.GetBytes(text));
        }
    }

    [Fact]
    public void What_cannot_be_opened_is_kept_beside_what_takes_its_place()
    {
        File.WriteAllText(Room, "treasure");
        using (new FileStream(Room, FileMode.Open, FileAccess.ReadWrite, FileShare.None)) Assert.Equal("", Read(Room));

        DataFile.Write(Room, "new"u8.ToArray());

        Assert.Equal(("new", "treasure"), (File.ReadAllText(Room), File.ReadAllText($"{Room}.damaged")));
    }

    private static string Read(string path) => System.Text.Encoding.UTF8.GetString(DataFile.Read(path));
}
