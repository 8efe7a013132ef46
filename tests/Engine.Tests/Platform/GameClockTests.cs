using Engine.Objects;
using Engine.Platform;

namespace Engine.Tests.Platform;

public sealed class GameClockTests
{
    private const double Frame = 1.0 / 30;

    /// <param name="work">How long the computer works on each frame, in thirtieths of a second.</param>
    /// <param name="counted">The length that the clock reports for each frame, in thirtieths of a second.</param>
    [Theory]
    [InlineData(new[] { 0.4, 0.9, 0.1, 0.5 }, new[] { 1.0, 1, 1, 1 })]
    [InlineData(new[] { 0.5, 1.2, 0.5, 0.5 }, new[] { 1.0, 1, 1, 1 })] // so short a delay isn't visible
    [InlineData(new[] { 1.5, 1.5, 1.5, 0.5 }, new[] { 1.5, 1.5, 1.5, 1 })] // too slow: frames get longer, but stay as even as possible
    [InlineData(new[] { 0.5, 9000, 0.5, 0.5 }, new[] { 1.0, 1, 1, 1 })] // the laptop was closed
    public void The_clock_reports_even_frame_lengths_despite_delays(double[] work, double[] counted)
    {
        var now = 100.0;
        var clock = new GameClock(() => now, seconds => now += seconds + 0.0001); // systems always wake a thread up a little late
        clock.WaitForFrame();
        var last = clock.Real;
        foreach (var (busy, expected) in work.Zip(counted))
        {
            now += busy * Frame;
            Assert.InRange(clock.Real, last, last + 0.26);
            last = clock.Real;
            Assert.Equal(expected * Frame, clock.WaitForFrame(), 0.0003);
            Assert.InRange(clock.Real, last, last + 0.26);
            last = clock.Real;
        }
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    public void Late_wake_ups_do_not_lower_the_frame_rate(int rate)
    {
        var now = 0.0;
        var clock = new GameClock(() => now, seconds => now += seconds + 0.002);
        Time.TargetFrameRate = rate;
        try
        {
            clock.WaitForFrame();
            for (var frame = 0; frame < 10 * rate; frame++) Assert.Equal(1f / rate, clock.WaitForFrame(), 0.003f);
        }
        finally { Time.TargetFrameRate = Time.FrameRate; }
        Assert.Equal(10, now, 0.003);
    }
}
