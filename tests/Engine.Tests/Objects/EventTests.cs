/*
 * Checks how Raise calls the handlers of an event: in order, from the list as it was when the call
 * began, past a handler that throws, and without allocating memory. The handlers write to the
 * static Recorder, whose lines show who was called and when.
 */
using Engine.Objects;
using Engine.Platform;

namespace Engine.Tests.Objects;

public sealed class EventTests : IDisposable
{
    private readonly HeadlessGame game = new();

    public EventTests() => Recorder.Reset();

    private event Action<string>? Rang;

    public void Dispose() => game.Dispose();

    [Fact]
    public void Listeners_are_called_in_order_and_changes_apply_from_the_next_event()
    {
        Rang += First;
        Rang += Leaving;
        Rang += Removing;
        Rang += Last;
        Rang += First;

        // Delegates are immutable, so the changes made by the handlers replace the event's list
        // while this call goes on with the old one. "last 1" is therefore still heard after Last
        // was removed.
        Rang.Raise("1");
        Assert.Equal(["first 1", "leaving 1", "removing 1", "last 1", "first 1"], Recorder.TakeLines());
        Rang.Raise("2");
        // Added was appended behind the second First, so it comes last.
        Assert.Equal(["first 2", "removing 2", "first 2", "added 2"], Recorder.TakeLines());

        void First(string ring) => Recorder.Record($"first {ring}");
        void Last(string ring) => Recorder.Record($"last {ring}");
        void Added(string ring) => Recorder.Record($"added {ring}");

        void Leaving(string ring)
        {
            Recorder.Record($"leaving {ring}");
            Rang -= Leaving;
            Rang += Added;
        }

        void Removing(string ring)
        {
            Recorder.Record($"removing {ring}");
            Rang -= Last;
        }
    }

    [Fact]
    public void Removing_a_handler_once_undoes_only_one_addition()
    {
        Action<string> handler = Recorder.Record;
        Rang -= handler; // removing a handler that was never added
        Rang += handler;
        Rang += handler;
        Rang -= handler;

        Rang.Raise("ring");

        Assert.Equal(["ring"], Recorder.TakeLines());
    }

    [Fact]
    public void A_failing_listener_does_not_stop_the_other_listeners()
    {
        var bell = new SceneObject("Bell").Add<BrokenListener>();
        // The handler is a method of a component, and the reported problem names its object and
        // type.
        Rang += bell.Listen;
        Rang += Recorder.Record;

        Rang.Raise("ring");

        Assert.Equal(["ring"], Recorder.TakeLines());
        Assert.Contains("Bell.BrokenListener", Assert.Single(game.Problems));
    }

    [Fact]
    public void Raising_an_event_allocates_no_memory()
    {
        // Two handlers make this a delegate with a list to go through, not just a single call.
        Action<int> counted = static _ => { };
        counted += static _ => { };
        // One call before measuring keeps one-time costs of the first run out of the count.
        counted.Raise(1);

        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++) counted.Raise(i);

        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    private sealed class BrokenListener : Component
    {
        public void Listen(string ring) => throw new InvalidOperationException(ring);
    }
}
