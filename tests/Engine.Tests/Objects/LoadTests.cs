using Engine.Objects;
using Engine.Platform;

namespace Engine.Tests.Objects;

public sealed class LoadTests : IDisposable
{
    private readonly HeadlessGame game = new();

    public LoadTests() => Diary.Begin();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Nothing_arrives_within_the_call_that_asked_for_it()
    {
        var known = Loads.From("known");
        var worked = Loads.Start(() => "worked out");
        var failed = Loads.Fail<string>(new FileNotFoundException("no such thing"));
        Thread.Sleep(20); // the work is done, but its result is only handed over in the next frame
        foreach (var load in new[] { known, worked, failed })
        {
            Assert.False(load.IsDone);
            load.Completed += _ => Diary.Note(load.Result ?? load.Failure!.Message);
        }

        game.RunFrame();

        Assert.Equal(["known", "worked out", "no such thing"], Diary.Read());
        Assert.Equal((false, true, null), (known.HasFailed, failed.HasFailed, failed.Result));
    }

    [Fact]
    public void What_is_asked_for_in_an_answer_arrives_later()
    {
        var first = Loads.From(1);
        Load? second = null;
        first.Completed += _ => second = Loads.From(2);

        game.RunFrame();
        Assert.False(second!.IsDone);
        game.RunFrame();
        Assert.True(second.IsDone);
    }
}
