namespace Engine.Objects;

/// <summary>Work that spans frames. It belongs to the component that started it and ends with it.</summary>
public sealed class Routine
{
    // Summed frame times can be slightly less than a round number; without this tolerance a wait would take one frame too many.
    private const double Tolerance = 1e-5;

    private IEnumerator<Wait> steps;
    private Wait wait;
    private double due;
    private long waitStart;
    private bool isRunning;

    internal Routine(Component owner, IEnumerator<Wait> steps) => (Owner, this.steps) = (owner, steps);

    public Component Owner { get; }

    /// <summary>Whether the routine has completed, failed or been stopped.</summary>
    public bool IsDone { get; private set; }

    internal WaitKind WaitsFor => wait.Kind;

    /// <summary>Ends the routine now and runs its <c>finally</c> blocks.</summary>
    public void Stop()
    {
        if (IsDone) return;
        IsDone = true;
        // A routine that stops itself is disposed in Run.
        if (!isRunning) Dispose();
    }

    /// <summary>Runs up to the first wait that isn't over yet.</summary>
    internal void Run()
    {
        if (IsDone) return; // the condition that it waited for may have stopped it
        isRunning = true;
        try
        {
            while (!IsDone)
            {
                if (!steps.MoveNext()) IsDone = true;
                else if (StartWaiting()) break;
            }
        }
        catch (Exception failure)
        {
            IsDone = true;
            Log.Failure(Owner.Path, failure);
        }
        isRunning = false;
        if (IsDone) Dispose();
    }

    /// <summary>Whether the wait is over. Call it in the phase of the frame that belongs to this kind of wait.</summary>
    internal bool IsDue()
    {
        try
        {
            return wait.Kind switch
            {
                WaitKind.Frame or WaitKind.EndOfFrame => Time.Frame > waitStart,
                WaitKind.Step => Time.StepCount > waitStart,
                WaitKind.Seconds => Time.Now >= due,
                WaitKind.RealSeconds => Time.Real >= due,
                _ => wait.IsSubjectDone,
            };
        }
        catch (Exception failure)
        {
            Log.Failure(Owner.Path, failure);
            Stop();
            return false;
        }
    }

    /// <summary>Starts the wait that the routine has just returned. Returns false if that wait is already over.</summary>
    private bool StartWaiting()
    {
        wait = steps.Current;
        waitStart = wait.Kind switch
        {
            WaitKind.Step => Time.StepCount,
            // Wait for the end of this frame, or of the next one if this frame is already ending.
            WaitKind.EndOfFrame => GameLoop.IsEndingFrame ? Time.Frame : Time.Frame - 1,
            _ => Time.Frame,
        };
        due = wait.Due - Tolerance;
        // The end of the frame is still ahead, even where IsDue already returns true.
        return wait.Kind == WaitKind.EndOfFrame || !IsDue();
    }

    private void Dispose()
    {
        try { steps.Dispose(); }
        catch (Exception failure) { Log.Failure(Owner.Path, failure); }
        // Otherwise a reference to the finished routine would keep all its objects in memory.
        steps = null!;
        wait = default;
    }
}
