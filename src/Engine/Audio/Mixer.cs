using Engine.Objects;

namespace Engine.Audio;

/// <summary>A set of mixer snapshots.</summary>
public sealed class Mixer : Asset
{
    private static readonly List<SoundGroup> fading = [];
    private static readonly List<SoundSource> playing = [];

    [Setup] private List<MixerSnapshot> snapshots = [];

    /// <summary>Returns the snapshot of that name, or null.</summary>
    public MixerSnapshot? Snapshot(string name) => snapshots.Find(snapshot => snapshot.Name == name);

    internal static void Fade(SoundGroup group, float level, float seconds)
    {
        group.Fade(level, seconds);
        if (!fading.Contains(group)) fading.Add(group);
    }

    internal static void Add(SoundSource source)
    {
        if (!playing.Contains(source)) playing.Add(source);
    }

    /// <summary>Updates the levels of all groups and the volumes of all sounds. Call it once a frame.</summary>
    internal static void Advance()
    {
        AudioDevice.Update();
        if (!AudioDevice.IsRunning) Voices.Skip(Time.RealDelta);
        fading.RemoveAll(static group => !group.Advance(Time.RealDelta));
        playing.RemoveAll(static source => !source.UpdateVoice());
    }
}
