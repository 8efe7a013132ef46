using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine.Audio;

/// <summary>The sound device. If there is none, or it stops responding, the game goes on without sound.</summary>
internal static unsafe class AudioDevice
{
    private const int Rate = 44100;
    private const int BlockLength = 512; // sample pairs that are mixed at a time; volumes change gradually within them
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan RetryInterval = TimeSpan.FromSeconds(5);

    private static readonly float[] buffer = new float[2 * BlockLength];

    private static SDL_AudioStream* stream;
    private static long lastRequest;
    private static bool isUnresponsive;
    private static bool isSearching; // whether the device may be missing, so that another one is looked for every few seconds
    private static long lastSearch;
    private static int unusableDeviceCount; // devices that couldn't be opened at the start

    /// <summary>Whether the device requests samples. If not, the game has to advance the sounds with <see cref="Voices.Skip"/>.</summary>
    public static bool IsRunning => stream != null && !isUnresponsive;

    /// <summary>Opens the default device, unless one is open. SDL switches to another one when the player changes the default.</summary>
    public static void Open()
    {
        if (stream != null || TryOpen()) return;
        Log.Warning($"AudioDevice: there is no sound device, so the game has no sound ({SDL_GetError()})");
        unusableDeviceCount = GetDeviceNames().Count;
    }

    private static bool TryOpen()
    {
        lastRequest = Stopwatch.GetTimestamp();
        isUnresponsive = false;
        // Without a sound card, ALSA prints many errors; the other drivers print none.
        if (OperatingSystem.IsLinux() && !Directory.Exists("/dev/snd")) SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "pipewire,pulseaudio");
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, "2048"); // avoids gaps while the machine is busy
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Rate };
        if (InitializeAudio()) stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Fill, 0);
        return stream != null && SDL_ResumeAudioStreamDevice(stream);
    }

    // With PulseAudio, SDL's thread for device changes often takes the lock that all sound needs. At the low priority that SDL requests,
    // it would hold the lock while other threads draw, and music would have gaps. With "rr", Linux gives it a high priority or keeps the
    // normal one.
    private static bool InitializeAudio()
    {
        SDL_SetHint(SDL_HINT_THREAD_PRIORITY_POLICY, "rr");
        var hasStarted = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        SDL_ResetHint(SDL_HINT_THREAD_PRIORITY_POLICY);
        return hasStarted;
    }

    /// <summary>Handles a device being plugged in. SDL also reports all devices at the start; these have already been tried.</summary>
    public static void OnDeviceAdded()
    {
        // PipeWire reports a device before making it the default, and SDL may miss that change: so the search begins a little later.
        if (stream == null && !isSearching && GetDeviceNames().Count > unusableDeviceCount) SearchSoon();
    }

    /// <summary>
    /// Handles a device being unplugged, or the sound server ending.
    /// SDL moves sound to the next default device, but not to those of a new server.
    /// </summary>
    public static void OnDeviceRemoved()
    {
        unusableDeviceCount = Math.Min(unusableDeviceCount, GetDeviceNames().Count);
        if (stream != null && !isSearching) SearchSoon();
    }

    // Pause, Resume and Close leave a device alone that has stopped responding, since SDL would wait for it forever.
    public static void Pause()
    {
        if (IsRunning) SDL_PauseAudioStreamDevice(stream);
    }

    public static void Resume()
    {
        if (!IsRunning) return;
        Volatile.Write(ref lastRequest, Stopwatch.GetTimestamp());
        SDL_ResumeAudioStreamDevice(stream);
    }

    public static void Close()
    {
        if (!IsRunning) return;
        SDL_DestroyAudioStream(stream);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        stream = null;
    }

    /// <summary>Detects whether the device has stopped responding or is back, and looks for another one if it is missing.</summary>
    public static void Update()
    {
        if (isSearching && Stopwatch.GetElapsedTime(lastSearch) > RetryInterval) Search();
        if (stream == null || isSearching) return;
        var isSilent = Stopwatch.GetElapsedTime(Volatile.Read(ref lastRequest)) > Timeout;
        if (isSilent == isUnresponsive) return;
        isUnresponsive = isSilent;
        if (isUnresponsive) Log.Warning("AudioDevice: the sound device has stopped responding, so the game has no sound");
        else Log.Info("AudioDevice: the sound device responds again");
    }

    private static List<string?> GetDeviceNames()
    {
        using var found = SDL_GetAudioPlaybackDevices();
        var names = new List<string?>();
        for (var i = 0; i < found?.Count; i++) names.Add(SDL_GetAudioDeviceName(found[i]));
        return names;
    }

    private static void SearchSoon()
    {
        isSearching = true;
        lastSearch = Stopwatch.GetTimestamp();
    }

    private static void Search()
    {
        lastSearch = Stopwatch.GetTimestamp();
        // When PulseAudio ends, SDL removes only the device in use from its list, and doesn't switch to another one.
        isSearching = stream == null || !GetDeviceNames().Contains(SDL_GetAudioDeviceName(SDL_GetAudioStreamDevice(stream)));
        if (!isSearching) return;
        if (stream != null) Log.Warning("AudioDevice: the sound device is gone, so the game has no sound until there is another");
        SDL_DestroyAudioStream(stream);
        stream = null;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        if (!TryOpen()) return;
        isSearching = false;
        Log.Info("AudioDevice: there is a sound device again");
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(nint _, SDL_AudioStream* target, int bytesNeeded, int requestedBytes)
    {
        Volatile.Write(ref lastRequest, Stopwatch.GetTimestamp());
        for (; bytesNeeded > 0; bytesNeeded -= buffer.Length * sizeof(float))
        {
            Voices.Mix(buffer, Rate);
            fixed (float* samples = buffer) SDL_PutAudioStreamData(target, (nint)samples, buffer.Length * sizeof(float));
        }
    }
}
