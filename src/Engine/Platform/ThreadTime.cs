using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Measures the processor time of a thread, which doesn't depend on how busy the machine is.</summary>
internal static unsafe partial class ThreadTime
{
    private const int ThreadClock = 3; // CLOCK_THREAD_CPUTIME_ID

    /// <summary>
    /// The processor time of the calling thread. Always 0 on systems other than Linux, which don't measure it precisely enough.
    /// </summary>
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
