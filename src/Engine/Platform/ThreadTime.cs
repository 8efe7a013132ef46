using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>What a thread itself has worked, however busy the machine is with others.</summary>
internal static unsafe partial class ThreadTime
{
    private const int ThreadClock = 3; // CLOCK_THREAD_CPUTIME_ID

    /// <summary>The working time of the thread that asks. Only Linux tells it exactly enough; elsewhere it stands still.</summary>
    public static TimeSpan Now
    {
        get
        {
            if (!OperatingSystem.IsLinux()) return default;
            var time = stackalloc nint[2]; // seconds and nanoseconds
            return GetTime(ThreadClock, time) == 0 ? TimeSpan.FromSeconds(time[0]) + TimeSpan.FromMicroseconds(time[1] / 1000) : default;
        }
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int GetTime(int clock, nint* time);
}
