namespace Engine.Objects;

/// <summary>The clocks of the game, in seconds.</summary>
public static class Time
{
    /// <summary>Frames a second that the game is made for.</summary>
    public const int FrameRate = 30;

    private static Func<double> realClock = static () => 0;

    /// <summary>Game time since the start; follows <see cref="Scale"/>.</summary>
    public static double Now { get; internal set; }

    /// <summary>Game time of this frame.</summary>
    public static float Delta { get; internal set; }

    /// <summary>Real time of this frame, whatever the scale.</summary>
    public static float RealDelta { get; internal set; }

    /// <summary>Real time since the start, read now: it moves within a frame when the game runs in a window.</summary>
    public static double Real => realClock();

    /// <summary>How fast game time runs; 0 is a pause.</summary>
    public static float Scale { get; set; } = 1;

    /// <summary>Game seconds between two physics steps.</summary>
    public static float Step { get; set; } = 1f / 60;

    /// <summary>Frames a second that a window shows, where the machine keeps up.</summary>
    public static int TargetFrameRate { get; set => field = Math.Max(1, value); } = FrameRate;

    /// <summary>Frames since the start.</summary>
    public static long Frame { get; internal set; }

    /// <summary>Physics steps since the start.</summary>
    public static long StepCount { get; internal set; }

    internal static void UseClock(Func<double> clock) => realClock = clock;
}
