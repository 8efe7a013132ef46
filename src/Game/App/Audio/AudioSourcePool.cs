using Engine.Audio;
using Engine.Objects;

namespace Game.App.Audio;

/// <summary>Provides sound sources and takes each one back when its sound has ended.</summary>
public sealed class AudioSourcePool : ObjectPool<SoundSource>
{
    private static AudioSourcePool? instance;

    public static AudioSourcePool? Instance => instance.Alive();

    protected override void OnCreated()
    {
        // A button's sound must not stop when the button changes the scene.
        if (this.TryKeepAcrossScenes(ref instance)) base.OnCreated();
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
