using Engine.Objects;

namespace Engine.Audio;

/// <summary>A few snapshots that belong together, by name.</summary>
public sealed class Mixer : Asset
{
    [Setup] private List<MixerSnapshot> snapshots = [];

    /// <summary>The snapshot of that name, if the mixer has it.</summary>
    public MixerSnapshot? Snapshot(string name) => snapshots.Find(snapshot => snapshot.Name == name);

    /// <summary>Moves the volumes on, once a frame.</summary>
    internal static void Advance() { }
}
