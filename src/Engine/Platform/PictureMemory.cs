using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Makes Linux release the memory of large pictures as soon as they are disposed. By default it keeps most of it.</summary>
internal static partial class PictureMemory
{
    private const int Threshold = -3; // M_MMAP_THRESHOLD: larger blocks are allocated and released one by one
    private const int SizeOfPicture = 4 << 20; // smaller blocks are allocated too often: doing so one by one would delay frames

    public static void ReleaseEarly()
    {
        if (!OperatingSystem.IsLinux()) return;
        try { _ = SetOption(Threshold, SizeOfPicture); }
        catch (EntryPointNotFoundException) { } // systems without this option need none
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
