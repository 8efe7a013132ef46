/*
 * Checks that one data folder admits one running game, and that a later start passes its link to
 * that game instead of playing. Enter returns null while the folder is taken. EnterOrRing then
 * leaves a message, which the running game picks up by calling TakeVisitor repeatedly, or enters
 * after all once the other game has gone. Each test has a temporary data folder of its own, so
 * tests don't meet each other's locks.
 */
using Engine.Platform;
using Engine.Storage;
using Engine.Tests.Storage;

namespace Engine.Tests.Platform;

public sealed class OneGameTests : IDisposable
{
    private readonly TemporaryData data = new();

    public void Dispose() => data.Dispose();

    [Theory]
    [InlineData("brisklet://somewhere?Café/")]
    [InlineData(null)]
    public async Task A_second_start_hands_its_link_to_the_game_that_runs(string? link)
    {
        using var first = OneGame.Enter(data.Folder)!;
        Assert.Null(OneGame.Enter(data.Folder));

        // Runs on another thread, so that this one can look for the message while the second start
        // is still under way.
        var second = Task.Run(() => OneGame.EnterOrRing(data.Folder, link));
        var brought = first.TakeVisitor();
        for (; brought is null; brought = first.TakeVisitor()) await Task.Delay(1);

        // A start without a link arrives as an empty string, since null means that nobody has
        // rung.
        Assert.Equal(link ?? "", brought);
        Assert.Null(await second);
        // A message is handed out once; a second look finds nothing.
        Assert.Null(first.TakeVisitor());
    }

    /// <summary>Children click the game's icon many times until something happens.</summary>
    [Fact]
    public void Of_many_who_ring_at_once_the_one_with_a_link_is_heard()
    {
        using var first = OneGame.Enter(data.Folder)!;
        // One of the twenty brings a link. The nineteen without one must neither overwrite it nor
        // be reported in its place.
        Parallel.For(0, 20, number => OneGame.Ring(data.Folder, number == 7 ? "brisklet://somewhere" : null));

        var brought = first.TakeVisitor();
        for (; brought is null; brought = first.TakeVisitor()) Thread.Sleep(1);

        Assert.Equal("brisklet://somewhere", brought);
    }

    /// <summary>A player who closes the game and starts it again at once finds the first process still saving.</summary>
    [Fact]
    public async Task Who_rings_at_a_game_that_ends_plays_herself()
    {
        var first = OneGame.Enter(data.Folder)!;
        var second = Task.Run(() => OneGame.EnterOrRing(data.Folder, null));
        // Gives the second start time to find the folder taken, so that it has to notice the
        // release while it is waiting.
        await Task.Delay(100);
        first.Dispose();
        using var game = await second;
        Assert.NotNull(game);
    }

    [Fact]
    public void A_crash_keeps_nobody_out()
    {
        // Leaves behind what a crash would: a marker file that no process holds, and a message
        // that was never read. The file's mere existence must not count as a running game.
        File.WriteAllText(Path.Combine(Directory.CreateDirectory(Path.Combine(data.Folder, Settings.FolderName)).FullName, ".playing"), "");
        File.WriteAllText(OneGame.VisitorIn(data.Folder), "a link that nobody took");

        using var game = OneGame.Enter(data.Folder);

        Assert.NotNull(game);
        // Looks many times, so that the old message can't turn up late either.
        for (var look = 0; look < 100; look++) Assert.Null(game.TakeVisitor());
    }

    [Fact]
    public void Who_clears_away_all_that_is_empty_lets_no_second_game_in()
    {
        using var first = OneGame.Enter(data.Folder);
        // Some systems let a file be deleted while it is open. The folder has to stay taken even
        // then.
        foreach (var file in new DirectoryInfo(data.Folder).GetFiles("*", SearchOption.AllDirectories).Where(static file => file.Length == 0)) file.Delete();
        Assert.Null(OneGame.Enter(data.Folder));
    }

    /// <summary>Another program may hold the message file open, so that it can't be deleted.</summary>
    [Fact]
    public void Who_cannot_clear_the_doorstep_has_the_folder_alone_all_the_same()
    {
        // A folder with something in it, placed where the message file belongs, can't be deleted
        // as a file.
        Directory.CreateDirectory(Path.Combine(OneGame.VisitorIn(data.Folder), "in the way"));

        using (var game = OneGame.Enter(data.Folder))
        {
            Assert.NotNull(game);
            Assert.Null(OneGame.Enter(data.Folder));
        }

        // The failed clearing must not keep the folder locked after the first game has been
        // disposed.
        using var next = OneGame.Enter(data.Folder);
        Assert.NotNull(next);
    }
}
