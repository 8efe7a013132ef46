using Engine.Content;
using Engine.Objects;

namespace Engine.Audio;

/// <summary>A sound effect or a piece of music, kept in a WAV file.</summary>
public sealed class Sound : Asset
{
    private const string MusicFolder = "music";
    private const float ShortEnoughToKeep = 10; // seconds

    private readonly string file;
    private Task<Recording?>? reading;
    private WeakReference<Task<Recording?>>? longReading;
    private float? duration;

    /// <param name="file">Where the samples are; they are read when the sound is first heard.</param>
    public Sound(string file) => this.file = file;

    /// <summary>How long it lasts, in seconds; 0 if the file can't be read.</summary>
    public float Duration => duration ??= ReadDuration();

    /// <summary>Runs on into its beginning until it is stopped: a tap, a fire, a humming fridge.</summary>
    public bool IsLoop => Name.EndsWith("-loop", StringComparison.Ordinal);

    /// <summary>The group that makes it louder or softer, if content has one: "music", "loop" for what ends in "-loop", else the first word of its name.</summary>
    public SoundGroup? Group => field ??= GroupName is var name && Assets.Exists<SoundGroup>(name) ? Assets.Get<SoundGroup>(name) : null;

    private string GroupName => Path.GetFileName(Path.GetDirectoryName(file)) == MusicFolder ? MusicFolder
        : IsLoop ? "loop"
        : Name.Split('-')[0];

    /// <summary>The samples, once they are read; null if they can't be. Long ones are forgotten when nobody plays them any more.</summary>
    internal Task<Recording?> Read()
    {
        if (reading is not null) return reading;
        if (longReading is not null && longReading.TryGetTarget(out var known)) return known;
        var started = Task.Run(ReadRecording);
        if (Duration < ShortEnoughToKeep) reading = started;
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
