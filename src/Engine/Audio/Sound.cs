using Engine.Content;
using Engine.Objects;

namespace Engine.Audio;

/// <summary>A sound effect or a piece of music in a WAV file.</summary>
public sealed class Sound : Asset
{
    private const string MusicFolder = "music";
    private const float MaxKeptDuration = 10; // seconds

    private readonly string file;
    private Task<Recording?>? reading;
    private WeakReference<Task<Recording?>>? longReading;
    private float? duration;

    /// <param name="file">The WAV file. It is read when the sound is first played.</param>
    public Sound(string file) => this.file = file;

    /// <summary>The duration in seconds; 0 if the file can't be read.</summary>
    public float Duration => duration ??= ReadDuration();

    /// <summary>Whether the sound repeats until it is stopped, such as that of a fire or a fridge.</summary>
    public bool IsLoop => Name.EndsWith("-loop", StringComparison.Ordinal);

    /// <summary>
    /// The group that controls the volume, or null if content has none: "music" for music, "loop" for names that end in "-loop",
    /// or else the first word of the name.
    /// </summary>
    public SoundGroup? Group => field ??= GroupName is var name && Assets.Exists<SoundGroup>(name) ? Assets.Get<SoundGroup>(name) : null;

    private string GroupName => Path.GetFileName(Path.GetDirectoryName(file)) == MusicFolder ? MusicFolder
        : IsLoop ? "loop"
        : Name.Split('-')[0];

    /// <summary>
    /// Reads the samples, or returns null if that fails. Long sounds are released from memory when they are no longer played.
    /// </summary>
    internal Task<Recording?> Read()
    {
        if (reading is not null) return reading;
        if (longReading is not null && longReading.TryGetTarget(out var known)) return known;
        var started = Task.Run(ReadRecording);
        if (Duration < MaxKeptDuration) reading = started;
        else longReading = new WeakReference<Task<Recording?>>(started);
        return started;
    }

    private Recording? ReadRecording()
    {
        try { return Recording.Read(file); }
        catch (Exception failure) when (IsExpected(failure))
        {
            Log.Error($"{file}: {failure.Message}");
            return null;
        }
    }

    private float ReadDuration()
    {
        try { return Recording.ReadDuration(file); }
        catch (Exception failure) when (IsExpected(failure))
        {
            Log.Error($"{file}: {failure.Message}");
            return 0;
        }
    }

    private static bool IsExpected(Exception failure) => failure is IOException or InvalidDataException or UnauthorizedAccessException;
}
