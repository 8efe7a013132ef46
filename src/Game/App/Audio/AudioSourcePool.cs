using Engine.Audio;
using Engine.Objects;

namespace Game.App.Audio;

/// <summary>Lends sound sources to whatever makes a noise, and takes each back when it has fallen silent.</summary>
public sealed class AudioSourcePool : ObjectPool<SoundSource>
{
    private static AudioSourcePool? instance;

    public static AudioSourcePool? Instance => instance.Alive();

    protected override void OnCreated()
    {
        // A button's sound goes on while it leads to the next scene.
        if (this.TryOutlastScenes(ref instance)) base.OnCreated();
    }

    public override SoundSource GetNextAvailable()
    {
        var source = base.GetNextAvailable();
        StartRoutine(WaitAndRetire(source));
        return source;
    }

    private IEnumerator<Wait> WaitAndRetire(SoundSource source)
    {
        yield return Wait.Until(() => source.IsPlaying);
        yield return Wait.While(() => source.IsPlaying);
        Retire(source);
    }
}
