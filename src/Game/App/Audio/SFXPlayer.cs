/*
 * Plays one sound effect at a time on a source borrowed from AudioSourcePool, and hands background
 * clips over to AudioPlayer. The numbered operations pass their clip to PlaySFX or
 * PlayBackgroundTrack, and both check it with CanPlay. PlaySFX calls Stop first, which also ends a
 * background clip that this component started. Muting only keeps new effects from starting: it
 * doesn't stop a sound or affect background clips.
 */
using Engine;
using Engine.Audio;
using Engine.Objects;

namespace Game.App.Audio;

/// <summary>Plays an object's sounds. Buttons, animation clips and interactions refer to them by number.</summary>
public sealed class SFXPlayer : Component
{
    [Setup] private Sound? audioClip01;
    [Setup] private Sound? audioClip02;
    [Setup] private Sound? audioClip03;
    [Setup] private Sound? audioClip04;
    [Setup] private Sound? audioClip05;
    [Setup] private Sound? audioClip06;
    [Setup] private Sound? audioClip07;
    [Setup] private Sound? audioClip08;
    [Setup] private Sound? audioClip09;
    [Setup] private Sound? audioClip10;

    private SoundSource? audioSource; // taken from the pool until the sound ends
    /// <summary>
    /// True from the start of a background clip until its callback or Stop clears it. It lets Stop
    /// leave music alone that this component hasn't replaced.
    /// </summary>
    private bool isPlayingBGTrack;

    public bool isMuted { get; private set; }

    protected override void OnDisabled()
    {
        // Other sounds end by themselves, but a looping one would go on forever.
        if (audioSource.Alive() is { Sound.IsLoop: true } loopingSource) loopingSource.Stop();
    }

    /// <summary>
    /// Passing the field itself makes the comparison in the handler succeed, so it is removed from
    /// the pool's event even if no source is held.
    /// </summary>
    protected override void OnDestroyed() => DereferenceAudioSource(audioSource);

    public void PlaySFX(Sound? clip)
    {
        // Returns before Stop, so a rejected or muted call leaves the current sound playing.
        if (!CanPlay(clip) || isMuted) return;
        Stop();
        // Keeps the source from the last sound if it is still held and alive, and takes another if
        // the pool has retired it in the meantime.
        audioSource = audioSource.Alive() ?? TakeFromPool();
        audioSource?.Play(clip!);
    }

    /// <summary>Plays a clip once instead of the scene's music.</summary>
    public void PlayBackgroundTrack(Sound? clip)
    {
        if (!CanPlay(clip)) return;
        if (AudioPlayer.Instance is not { } player)
        {
            Log.Error("SFXPlayer: Cannot find instance of AudioPlayer in the Scene!");
            return;
        }
        // When the clip ends, the callback clears the flag, so that a later Stop doesn't start the
        // scene's music again.
        player.PlayBackgroundTrack(clip, () => isPlayingBGTrack = false);
        isPlayingBGTrack = true; // set last, because the callback of a clip that this one interrupts has just reset it
    }

    [Operation]
    public void Stop()
    {
        audioSource.Alive()?.Stop();
        if (!isPlayingBGTrack) return;
        AudioPlayer.Instance?.PlayBackgroundTrack();
        isPlayingBGTrack = false;
    }

    [Operation]
    public void Mute() => isMuted = true;

    [Operation]
    public void Unmute() => isMuted = false;

    [Operation] public void PlaySFXClip01() => PlaySFX(audioClip01);
    [Operation] public void PlaySFXClip02() => PlaySFX(audioClip02);
    [Operation] public void PlaySFXClip03() => PlaySFX(audioClip03);
    [Operation] public void PlaySFXClip04() => PlaySFX(audioClip04);
    [Operation] public void PlaySFXClip05() => PlaySFX(audioClip05);
    [Operation] public void PlaySFXClip06() => PlaySFX(audioClip06);
    [Operation] public void PlaySFXClip07() => PlaySFX(audioClip07);
    [Operation] public void PlaySFXClip08() => PlaySFX(audioClip08);
    [Operation] public void PlaySFXClip09() => PlaySFX(audioClip09);
    [Operation] public void PlaySFXClip10() => PlaySFX(audioClip10);

    [Operation] public void PlayBGTrackClip01() => PlayBackgroundTrack(audioClip01);
    [Operation] public void PlayBGTrackClip02() => PlayBackgroundTrack(audioClip02);
    [Operation] public void PlayBGTrackClip03() => PlayBackgroundTrack(audioClip03);
    [Operation] public void PlayBGTrackClip04() => PlayBackgroundTrack(audioClip04);
    [Operation] public void PlayBGTrackClip05() => PlayBackgroundTrack(audioClip05);
    [Operation] public void PlayBGTrackClip06() => PlayBackgroundTrack(audioClip06);
    [Operation] public void PlayBGTrackClip07() => PlayBackgroundTrack(audioClip07);
    [Operation] public void PlayBGTrackClip08() => PlayBackgroundTrack(audioClip08);
    [Operation] public void PlayBGTrackClip09() => PlayBackgroundTrack(audioClip09);
    [Operation] public void PlayBGTrackClip10() => PlayBackgroundTrack(audioClip10);

    private bool CanPlay(Sound? clip)
    {
        // Checked before the clip, so a disabled component ignores calls without logging a
        // warning.
        if (!IsActiveAndEnabled) return false;
        if (clip is null) Log.Warning("SFXPlayer: AudioClip is null");
        return clip is not null;
    }

    private SoundSource? TakeFromPool()
    {
        if (AudioSourcePool.Instance is not { } pool) return null;
        // The event passes the source that was retired, which lets the handler pick out its own.
        pool.OnRetiredEvent += DereferenceAudioSource;
        return pool.GetNextAvailable();
    }

    private void DereferenceAudioSource(SoundSource? retired)
    {
        // If this component holds source A, the retirement of B is ignored. That of A clears the
        // field and ends the subscription, so the next PlaySFX takes a new source.
        if (audioSource != retired) return;
        audioSource = null;
        AudioSourcePool.Instance?.OnRetiredEvent -= DereferenceAudioSource;
    }
}
