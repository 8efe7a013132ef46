namespace Engine.Objects;

/// <summary>A piece of work that spans frames. It belongs to the component that started it and ends with it.</summary>
public sealed class Routine
{
    // Sums of frame times fall a hair short of round figures; nobody should wait a frame for that.
    private const double Hair = 1e-5;

    private IEnumerator<Wait> steps;
    private Wait wait;
    private double due;
    private long askedAt;
    private bool isRunning;

    internal Routine(Component owner, IEnumerator<Wait> steps) => (Owner, this.steps) = (owner, steps);

    public Component Owner { get; }

    /// <summary>Over: run to its end, stopped, failed, or ended with its owner.</summary>
    public bool IsDone { get; private set; }

    internal WaitKind WaitsFor => wait.Kind;

    /// <summary>Ends it now; its <c>finally</c> blocks run.</summary>
    public void Stop()
    {
        if (IsDone) return;
        IsDone = true;
        // One that stops itself is cleaned up as soon as its current stretch is over.
        if (!isRunning) Dispose();
    }

    /// <summary>Runs up to the first wait that is not over yet.</summary>
    internal void Run()
    {
        if (IsDone) return; // by what it waited for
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

    /// <summary>Whether what it waits for has come; asked in the phase of the frame that serves this kind of wait.</summary>
    internal bool IsDue()
    {
        try
        {
            return wait.Kind switch
            {
                WaitKind.Frame or WaitKind.EndOfFrame => Time.Frame > askedAt,
                WaitKind.Step => Time.StepCount > askedAt,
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

    private bool StartWaiting()
    {
        wait = steps.Current;
        askedAt = wait.Kind switch
        {
            WaitKind.Step => Time.StepCount,
            // The end of this very frame is still to come, unless it is being served just now.
            WaitKind.EndOfFrame => GameLoop.IsEndingFrame ? Time.Frame : Time.Frame - 1,
            _ => Time.Frame,
        };
        due = wait.Due - Hair;
        // The end of the frame never comes at once.
        return wait.Kind == WaitKind.EndOfFrame || !IsDue();
    }

    private void Dispose()
    {
        try { steps.Dispose(); }
        catch (Exception failure) { Log.Failure(Owner.Path, failure); }
        // Whoever still remembers it keeps nothing in memory that it worked with.
        (steps, wait) = (null!, default);
    }
}
