/*
 * Gives clips operations to call by name and keeps what they record, in order, for tests.
 */
using Engine.Objects;

namespace Engine.Tests.Animation;

/// <summary>Records the operations that clips call.</summary>
public sealed class CallRecorder : Component
{
    public List<string> Calls { get; } = [];

    [Operation]
    public void Record(string what = "called") => Calls.Add(what);

    [Operation]
    public void Hide() => Object.Active = false;
}
