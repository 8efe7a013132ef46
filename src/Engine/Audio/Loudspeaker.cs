using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine.Audio;

/// <summary>The machine's sound device. Where there is none, or it stops answering, the game plays on in silence.</summary>
internal static unsafe class Loudspeaker
{
    private const int Rate = 44100;
    private const int Stretch = 512; // sample pairs that are mixed at a time; volumes glide from one stretch to the next
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan TimeBetweenTries = TimeSpan.FromSeconds(5);

    private static readonly float[] buffer = new float[2 * Stretch];

    private static SDL_AudioStream* stream;
    private static long lastAsked;
    private static bool isDead;
    private static bool isSearching; // the device may be gone: then all are asked for anew from time to time
    private static long lastTried;
    private static int useless; // devices that were there at the start, when none could be opened

    /// <summary>Somebody asks for samples, so that the sounds go on by themselves.</summary>
    public static bool IsRunning => stream != null && !isDead;

    /// <summary>Takes the player's usual device and follows them when they choose another one. Does nothing if that works already.</summary>
    public static void Open()
    {
        if (stream != null || TryOpen()) return;
        Log.Warning($"Sound: there is no device, the game plays on in silence ({SDL_GetError()})");
        useless = Devices().Count;
    }

    private static bool TryOpen()
    {
        (lastAsked, isDead) = (Stopwatch.GetTimestamp(), false);
        // ALSA complains at length where there is no sound card; the others are quiet about it.
        if (OperatingSystem.IsLinux() && !Directory.Exists("/dev/snd")) SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "pipewire,pulseaudio");
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, "2048"); // rides out a busy moment
        var form = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Rate };
        if (Start()) stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &form, &Fill, 0);
        return stream != null && SDL_ResumeAudioStreamDevice(stream);
    }

    // Under PulseAudio, SDL's lookout for new devices takes the lock that all sound needs again and again. At the lowest priority, which SDL wants for it,
    // it would keep that lock while others draw, and music has gaps. Asked for "rr", Linux gives it a high one or leaves the usual.
    private static bool Start()
    {
        SDL_SetHint(SDL_HINT_THREAD_PRIORITY_POLICY, "rr");
        var hasStarted = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        SDL_ResetHint(SDL_HINT_THREAD_PRIORITY_POLICY);
        return hasStarted;
    }

    /// <summary>A device was plugged in. At the start all that are there announce themselves; those have been tried.</summary>
    public static void TryAgain()
    {
        // PipeWire announces a device before it is the usual one, and SDL may miss that it becomes it: all are asked for anew a little later.
        if (stream == null && !isSearching && Devices().Count > useless) SearchSoon();
    }

    /// <summary>A device was unplugged, or the sound server has ended. Music moves to the next usual device by itself, but not to those of a new server.</summary>
    public static void NoticeLoss()
    {
        useless = Math.Min(useless, Devices().Count);
        if (stream != null && !isSearching) SearchSoon();
    }

    // Whoever touches a device that has stopped answering waits for it in vain.
    public static void Pause()
    {
        if (IsRunning) SDL_PauseAudioStreamDevice(stream);
    }

    public static void Resume()
    {
        if (!IsRunning) return;
        Volatile.Write(ref lastAsked, Stopwatch.GetTimestamp());
        SDL_ResumeAudioStreamDevice(stream);
    }

    public static void Close()
    {
        if (!IsRunning) return;
        SDL_DestroyAudioStream(stream);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        stream = null;
    }

    /// <summary>Notices a device that no longer takes anything, and one that does again.</summary>
    public static void Watch()
    {
        if (isSearching && Stopwatch.GetElapsedTime(lastTried) > TimeBetweenTries) Search();
        if (stream == null || isSearching) return;
        var isSilent = Stopwatch.GetElapsedTime(Volatile.Read(ref lastAsked)) > Patience;
        if (isSilent == isDead) return;
        isDead = isSilent;
        if (isDead) Log.Warning("Sound: the device has stopped answering, the game plays on in silence");
        else Log.Info("Sound: the device is back");
    }

    private static List<string?> Devices()
    {
        using var found = SDL_GetAudioPlaybackDevices();
        var names = new List<string?>();
        for (var i = 0; i < found?.Count; i++) names.Add(SDL_GetAudioDeviceName(found[i]));
        return names;
    }

    private static void SearchSoon() => (isSearching, lastTried) = (true, Stopwatch.GetTimestamp());

    private static void Search()
    {
        lastTried = Stopwatch.GetTimestamp();
        // When PulseAudio ends, only the device in use goes: the others stay on the list, and music stays where it was.
        isSearching = stream == null || !Devices().Contains(SDL_GetAudioDeviceName(SDL_GetAudioStreamDevice(stream)));
        if (!isSearching) return;
        if (stream != null) Log.Warning("Sound: the device is gone, the game plays on in silence until there is another");
        SDL_DestroyAudioStream(stream);
        stream = null;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        if (!TryOpen()) return;
        isSearching = false;
        Log.Info("Sound: there is a device again");
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(nint _, SDL_AudioStream* target, int bytesNeeded, int bytesWished)
    {
        Volatile.Write(ref lastAsked, Stopwatch.GetTimestamp());
        for (; bytesNeeded > 0; bytesNeeded -= buffer.Length * sizeof(float))
        {
            Voices.Mix(buffer, Rate);
            fixed (float* samples = buffer) SDL_PutAudioStreamData(target, (nint)samples, buffer.Length * sizeof(float));
        }
    }
}
