using Engine.Objects;

namespace Engine.Audio;

/// <summary>A set of mixer snapshots.</summary>
public sealed class Mixer : Asset
{
    private static readonly List<SoundGroup> fadingGroups = [];
    private static readonly List<SoundSource> playingSources = [];

    [Setup] private List<MixerSnapshot> snapshots = [];

    /// <summary>Returns the snapshot of that name, or null.</summary>
    public MixerSnapshot? FindSnapshot(string name) => snapshots.Find(snapshot => snapshot.Name == name);

    internal static void Fade(SoundGroup group, float level, float seconds)
    {
        group.Fade(level, seconds);
        if (!fadingGroups.Contains(group)) fadingGroups.Add(group);
    }

    internal static void Add(SoundSource source)
    {
        if (!playingSources.Contains(source)) playingSources.Add(source);
    }

    /// <summary>Updates the levels of all groups and the volumes of all sounds. Call it once a frame.</summary>
    internal static void Advance()
    {
        AudioDevice.Update();
        if (!AudioDevice.IsRunning) Voices.Skip(Time.RealDelta);
        fadingGroups.RemoveAll(static group => !group.Advance(Time.RealDelta));
        playingSources.RemoveAll(static source => !source.UpdateVoice());
    }
}
