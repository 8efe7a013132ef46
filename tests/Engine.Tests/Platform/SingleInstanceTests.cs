/*
 * Checks that a data folder belongs to one running instance at a time, and that later instances
 * can send it their link. TryAcquire returns null while another instance holds the folder.
 * AcquireOrNotify goes further: it leaves a message for the holder and returns null, or takes over
 * if the holder closes in the meantime. The holder receives messages by polling TryReadMessage,
 * and disposing it frees the folder for the next one.
 */
using Engine.Platform;
using Engine.Storage;
using Engine.Tests.Storage;

namespace Engine.Tests.Platform;

public sealed class SingleInstanceTests : IDisposable
{
    private readonly TemporaryData data = new();

    public void Dispose() => data.Dispose();

    [Theory]
    [InlineData("brisklet://somewhere?Café/")]
    [InlineData(null)]
    public async Task A_second_instance_sends_its_link_to_the_running_instance(string? link)
    {
        using var first = SingleInstance.TryAcquire(data.Folder)!;
        Assert.Null(SingleInstance.TryAcquire(data.Folder));

        // Runs in the background because this thread has to read the message before the second
        // instance is awaited.
        var second = Task.Run(() => SingleInstance.AcquireOrNotify(data.Folder, link));

        // No link is sent as an empty string, which still counts as a message.
        Assert.Equal(link ?? "", WaitForMessage(first));
        Assert.Null(await second);
        // Reading a message uses it up, so it isn't delivered twice.
        Assert.Null(first.TryReadMessage());
    }

    /// <summary>Children click the game's icon many times until something happens.</summary>
    [Fact]
    public void A_link_is_received_even_if_many_instances_start_at_once()
    {
        using var first = SingleInstance.TryAcquire(data.Folder)!;
        // Only number 7 has a link. Whatever the order of the threads, its message has to survive
        // the nineteen empty ones.
        Parallel.For(0, 20, number => SingleInstance.NotifyRunningInstance(data.Folder, number == 7 ? "brisklet://somewhere" : null));

        Assert.Equal("brisklet://somewhere", WaitForMessage(first));
    }

    /// <summary>A player who closes the game and starts it again at once finds the first process still saving.</summary>
    [Fact]
    public async Task An_instance_started_while_the_first_is_closing_takes_over()
    {
        // Not in a using statement, because the test disposes it halfway through, while the second
        // instance is trying to get in.
        var first = SingleInstance.TryAcquire(data.Folder)!;
        var second = Task.Run(() => SingleInstance.AcquireOrNotify(data.Folder, null));
        // Lets the second instance run into the lock first. Without the delay it might start after
        // the release and never have to wait.
        await Task.Delay(100);
        first.Dispose();
        using var instance = await second;
        Assert.NotNull(instance);
    }

    [Fact]
    public void The_lock_of_a_crashed_instance_can_be_acquired()
    {
        // Both files are written without an instance, as if their owner had crashed. A leftover
        // file alone must not block the folder, because nobody holds it any more.
        File.WriteAllText(Path.Combine(Directory.CreateDirectory(Path.Combine(data.Folder, Settings.FolderName)).FullName, ".playing"), "");
        File.WriteAllText(SingleInstance.GetMessagePath(data.Folder), "a link that nobody took");

        using var instance = SingleInstance.TryAcquire(data.Folder);

        Assert.NotNull(instance);
        // The old link was meant for an instance that is gone, so it must not appear on the first
        // read or any of the later ones.
        for (var attempt = 0; attempt < 100; attempt++) Assert.Null(instance.TryReadMessage());
    }

    [Fact]
    public void Deleting_empty_files_does_not_allow_a_second_instance()
    {
        using var first = SingleInstance.TryAcquire(data.Folder);
        // Cleaning tools may remove empty files while the game runs. The lock has to hold even if
        // such a file was part of it.
        data.DeleteEmptyFiles();
        Assert.Null(SingleInstance.TryAcquire(data.Folder));
    }

    /// <summary>Another program may hold the message file open, so that it can't be deleted.</summary>
    [Fact]
    public void The_lock_works_even_if_an_old_message_file_cannot_be_deleted()
    {
        // A folder that isn't empty stands in the message file's place, so deleting that path as a
        // file fails on every system.
        Directory.CreateDirectory(Path.Combine(SingleInstance.GetMessagePath(data.Folder), "in the way"));

        using (var instance = SingleInstance.TryAcquire(data.Folder))
        {
            Assert.NotNull(instance);
            Assert.Null(SingleInstance.TryAcquire(data.Folder));
        }

        // Disposing has to release the lock even though the message path is still blocked.
        using var next = SingleInstance.TryAcquire(data.Folder);
        Assert.NotNull(next);
    }

    /// <summary>
    /// Polls until a message is there, pausing a millisecond between reads. Null means nothing yet,
    /// while an empty string is returned as the message of an instance without a link.
    /// </summary>
    private static string WaitForMessage(SingleInstance instance)
    {
        while (true)
        {
            if (instance.TryReadMessage() is { } message) return message;
            Thread.Sleep(1);
        }
    }
}
