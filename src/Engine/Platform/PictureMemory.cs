using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Has Linux take back the memory of large pictures as soon as they are gone. By itself it keeps most of that.</summary>
internal static partial class PictureMemory
{
    private const int Threshold = -3; // M_MMAP_THRESHOLD: from this size on, each piece is taken from the system and given back by itself
    private const int SizeOfPicture = 4 << 20; // smaller pieces come and go all the time: taken from the system each time, they make frames stumble

    public static void GiveBackEarly()
    {
        if (!OperatingSystem.IsLinux()) return;
        try { _ = SetOption(Threshold, SizeOfPicture); }
        catch (EntryPointNotFoundException) { } // systems without this option need none
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
