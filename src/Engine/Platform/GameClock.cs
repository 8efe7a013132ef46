using Engine.Objects;

namespace Engine.Platform;

/// <summary>
/// The clock of a game that somebody watches. Frames follow each other evenly, and each counts for exactly the same time as long as the machine
/// keeps up. A break, such as a suspended laptop or another window, is no time at all.
/// </summary>
/// <param name="now">Seconds since whenever.</param>
/// <param name="sleep">Waits for some seconds, as exactly as possible.</param>
internal sealed class GameClock(Func<double> now, Action<double> sleep)
{
    private const double LongestFrame = 0.25;

    private double passed;
    private double frameStart = double.NegativeInfinity;

    private static double FrameTime => 1.0 / Time.TargetFrameRate;

    private static double Hiccup => FrameTime / 4; // too short to be seen, so nobody needs to make up for it

    /// <summary>Seconds since the start, breaks left out.</summary>
    public double Real => passed + Math.Clamp(now() - frameStart, 0, LongestFrame);

    /// <summary>Waits until the next frame is due, and answers for how many seconds it counts.</summary>
    public float WaitForFrame()
    {
        var due = frameStart + FrameTime;
        var time = now();
        if (time < due)
        {
            sleep(due - time);
            time = due;
        }
        var elapsed = time - frameStart;
        if (!double.IsInfinity(frameStart)) passed += Math.Min(elapsed, LongestFrame);
        frameStart = time;
        return (float)(elapsed < FrameTime + Hiccup || elapsed > LongestFrame ? FrameTime : elapsed);
    }
}
