namespace Engine.Objects;

/// <summary>What a routine waits for. "Next" is always a later one, and a wait that is already over costs no frame.</summary>
public readonly struct Wait
{
    private readonly double seconds;
    private readonly object? subject;

    private Wait(WaitKind kind, double seconds = 0, object? subject = null) => (Kind, this.seconds, this.subject) = (kind, seconds, subject);

    /// <summary>The next frame.</summary>
    public static Wait Frame => new(WaitKind.Frame);

    /// <summary>The next physics step.</summary>
    public static Wait Step => new(WaitKind.Step);

    /// <summary>After this frame has been drawn.</summary>
    public static Wait EndOfFrame => new(WaitKind.EndOfFrame);

    internal WaitKind Kind { get; }

    /// <summary>Game time.</summary>
    public static Wait Seconds(double seconds) => new(WaitKind.Seconds, seconds);

    /// <summary>Real time, whatever the time scale.</summary>
    public static Wait RealSeconds(double seconds) => new(WaitKind.RealSeconds, seconds);

    /// <summary>Until the condition holds; it is asked once a frame.</summary>
    public static Wait Until(Func<bool> condition) => new(WaitKind.Condition, 0, condition);

    /// <summary>Until the condition no longer holds.</summary>
    public static Wait While(Func<bool> condition) => Until(() => !condition());

    /// <summary>Until the other routine has ended, however it ends.</summary>
    public static implicit operator Wait(Routine routine) => new(WaitKind.Routine, 0, routine);

    /// <summary>Until the load is done or has failed.</summary>
    public static implicit operator Wait(Load load) => new(WaitKind.Load, 0, load);

    /// <summary>When the clock that this wait follows will have run far enough.</summary>
    internal double Due => Kind == WaitKind.RealSeconds ? Time.Real + seconds : Time.Now + seconds;

    internal bool IsSubjectDone => subject switch
    {
        Func<bool> condition => condition(),
        Routine routine => routine.IsDone,
        Load load => load.IsDone,
        _ => true,
    };
}
