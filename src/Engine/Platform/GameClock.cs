using Engine.Objects;

namespace Engine.Platform;

/// <summary>
/// Times the frames of a game in a window, which all have the same duration as long as the machine keeps up.
/// Breaks, such as a suspended laptop, aren't counted.
/// </summary>
/// <param name="now">Returns the seconds since any fixed moment.</param>
/// <param name="sleep">Waits for a number of seconds, as precisely as possible.</param>
internal sealed class GameClock(Func<double> now, Action<double> sleep)
{
    private const double MaxFrameTime = 0.25;

    private double passed;
    private double frameStart = double.NegativeInfinity;

    private static double FrameTime => 1.0 / Time.TargetFrameRate;

    private static double Tolerance => FrameTime / 4; // shorter delays aren't noticed, so they don't change a frame's duration

    /// <summary>Seconds since the start, without breaks.</summary>
    public double Real => passed + Math.Clamp(now() - frameStart, 0, MaxFrameTime);

    /// <summary>Waits until the next frame is due, and returns its duration in seconds.</summary>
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
        if (!double.IsInfinity(frameStart)) passed += Math.Min(elapsed, MaxFrameTime);
        frameStart = time;
        return (float)(elapsed < FrameTime + Tolerance || elapsed > MaxFrameTime ? FrameTime : elapsed);
    }
}
