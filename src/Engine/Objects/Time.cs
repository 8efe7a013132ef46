namespace Engine.Objects;

/// <summary>The game's clocks, in seconds.</summary>
public static class Time
{
    /// <summary>The frames per second that the game is designed for.</summary>
    public const int FrameRate = 30;

    private static Func<double> realClock = static () => 0;

    /// <summary>Game time since the start, affected by <see cref="Scale"/>.</summary>
    public static double Now { get; internal set; }

    /// <summary>The duration of this frame in game time.</summary>
    public static float Delta { get; internal set; }

    /// <summary>The duration of this frame in real time.</summary>
    public static float RealDelta { get; internal set; }

    /// <summary>Real time since the start. In a window it also advances within a frame.</summary>
    public static double Real => realClock();

    /// <summary>The speed of game time; 0 pauses the game.</summary>
    public static float Scale { get; set; } = 1;

    /// <summary>Game time between two physics steps.</summary>
    public static float Step { get; set; } = 1f / 60;

    /// <summary>The frames per second that a window tries to show.</summary>
    public static int TargetFrameRate { get; set => field = Math.Max(1, value); } = FrameRate;

    /// <summary>The number of frames since the start.</summary>
    public static long Frame { get; internal set; }

    /// <summary>The number of physics steps since the start.</summary>
    public static long StepCount { get; internal set; }

    internal static void UseClock(Func<double> clock) => realClock = clock;
}
