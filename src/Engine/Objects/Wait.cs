namespace Engine.Objects;

/// <summary>
/// A wait in a routine, made with <c>yield return</c>. If the wait is already over, the routine goes on in the same frame.
/// </summary>
public readonly struct Wait
{
    private readonly double seconds;
    private readonly object? subject;

    private Wait(WaitKind kind, double seconds = 0, object? subject = null) =>
        (Kind, this.seconds, this.subject) = (kind, seconds, subject);

    /// <summary>Waits for the next frame.</summary>
    public static Wait Frame => new(WaitKind.Frame);

    /// <summary>Waits for the next physics step.</summary>
    public static Wait Step => new(WaitKind.Step);

    /// <summary>Waits until this frame has been drawn.</summary>
    public static Wait EndOfFrame => new(WaitKind.EndOfFrame);

    internal WaitKind Kind { get; }

    /// <summary>Waits in game time.</summary>
    public static Wait Seconds(double seconds) => new(WaitKind.Seconds, seconds);

    /// <summary>Waits in real time.</summary>
    public static Wait RealSeconds(double seconds) => new(WaitKind.RealSeconds, seconds);

    /// <summary>Waits until the condition is met. It is checked at least once a frame.</summary>
    public static Wait Until(Func<bool> condition) => new(WaitKind.Condition, 0, condition);

    /// <summary>Waits until the condition is no longer met.</summary>
    public static Wait While(Func<bool> condition) => Until(() => !condition());

    /// <summary>Waits until the routine has completed, failed or been stopped.</summary>
    public static implicit operator Wait(Routine routine) => new(WaitKind.Routine, 0, routine);

    /// <summary>Waits until the load has succeeded or failed.</summary>
    public static implicit operator Wait(Load load) => new(WaitKind.Load, 0, load);

    /// <summary>The time at which the wait ends, on the clock that it follows.</summary>
    internal double Due => Kind == WaitKind.RealSeconds ? Time.Real + seconds : Time.Now + seconds;

    internal bool IsSubjectDone => subject switch
    {
        Func<bool> condition => condition(),
        Routine routine => routine.IsDone,
        Load load => load.IsDone,
        _ => true,
    };
}
