/*
 * Runs one sound source for both the scene's looping music and single clips that interrupt it, and
 * switches mixer snapshots for the other sounds. Starting a clip also starts a routine that brings
 * the music back when the clip ends. The player's choices live in Settings; their setters only
 * store them, and the toggle methods then make the change audible. OnCreated has to run first,
 * because it provides the source.
 */
using Engine.Audio;
using Engine.Objects;
using Engine.Storage;

namespace Game.App.Audio;

/// <summary>Plays a scene's music and stores whether the player has switched music or sounds off.</summary>
public sealed class AudioPlayer : Component
{
    /// <summary>
    /// Both keys store "off", the opposite of what the toggles show. Under a changed key, a
    /// player's earlier choice would no longer be found.
    /// </summary>
    private const string PREF_MUSIC_OFF_KEY = "MusicIsOff";
    private const string PREF_SFX_OFF_KEY = "SFXIsOff";
    /// <summary>
    /// These names have to match the snapshots in the mixer. If a lookup gives null, the change is
    /// skipped silently.
    /// </summary>
    private const string SFX_MIXER_NORMAL_SNAPSHOT = "Normal";
    private const string SFX_MIXER_MUTED_SNAPSHOT = "Muted";
    private const string LoadingScreenNormalSnapshot = "CurtainNormal";
    private const string LoadingScreenMutedSnapshot = "CurtainMuted";

    private static AudioPlayer? instance;

    [Setup] private Sound? backgroundTrack;
    [Setup] private MixerSnapshot? defaultBGSnapshot;
    [Setup] private MixerSnapshot? temporaryBGSnapshot;
    [Setup] private float timeToTransitionToTempBG = 0.3f;
    [Setup] private float timeToTransitionToBG = 0.3f;
    [Setup] private Mixer? sfxMixer;
    [Setup] private SoundGroup? sfxMixerGroup;
    [Setup] private bool playBGTrackOnAwake;
    [Setup] private Trellum.UI.Toggle? musicToggle;
    [Setup] private Trellum.UI.Toggle? sfxToggle;

    private SoundSource bgAudioSource = null!;
    private Routine? clipRoutine;
    /// <summary>
    /// Also true while a single clip plays, so StopBackgroundTrack stops that as well.
    /// </summary>
    private bool isPlayingBackgroundTrack;

    public static AudioPlayer? Instance => instance.Alive();

    public bool PrefersMusicOff
    {
        get => Settings.GetFlag(PREF_MUSIC_OFF_KEY);
        set => Store(PREF_MUSIC_OFF_KEY, value);
    }

    public bool PrefersSFXOff
    {
        get => Settings.GetFlag(PREF_SFX_OFF_KEY);
        set => Store(PREF_SFX_OFF_KEY, value);
    }

    protected override void OnCreated()
    {
        bgAudioSource = Object.GetOrAddComponent<SoundSource>();
        if (Instance is null) instance = this;
        else Object.Destroy();
        // A duplicate has just asked for its object's destruction but still runs to the end of
        // this method, so it must not start a second track. Its toggles are still set below.
        if (playBGTrackOnAwake && Instance == this) PlayBackgroundTrack();
        SetPreferredSFXMuteState();
        musicToggle?.SetState(!PrefersMusicOff);
        sfxToggle?.SetState(!PrefersSFXOff);
    }

    [Operation]
    public void PlayBackgroundTrack() => PlayBackgroundTrack(null);

    /// <summary>Plays the scene's music. If a clip is given, plays that once first.</summary>
    /// <param name="onCompleted">Called when the clip has ended or was stopped.</param>
    public void PlayBackgroundTrack(Sound? clip, Action? onCompleted = null)
    {
        // With music off, a clip doesn't start either, and onCompleted isn't called.
        if (PrefersMusicOff) return;
        // A routine left from an earlier clip would otherwise restart the music in the middle of
        // the new sound.
        StopRoutine(clipRoutine);
        // A clip must not loop, or the routine that waits for its end would never finish.
        bgAudioSource.Loop = clip is null;
        if (clip is null) defaultBGSnapshot?.Apply(timeToTransitionToBG);
        else temporaryBGSnapshot?.Apply(timeToTransitionToTempBG);
        isPlayingBackgroundTrack = true;
        bgAudioSource.Sound = clip ?? backgroundTrack;
        bgAudioSource.Play();
        if (clip is not null) clipRoutine = StartRoutine(WaitAndResetBackgroundTrack(onCompleted));
    }

    [Operation]
    public void StopBackgroundTrack()
    {
        if (!isPlayingBackgroundTrack) return;
        StopRoutine(clipRoutine); // otherwise the music would start again in the next frame
        bgAudioSource.Stop();
        isPlayingBackgroundTrack = false;
    }

    [Operation]
    public void ToggleBackgroundTrack()
    {
        // Store the choice first, because PlayBackgroundTrack returns early while music is off. If
        // the flag was true, it becomes false and the music starts.
        PrefersMusicOff = !PrefersMusicOff;
        if (PrefersMusicOff) StopBackgroundTrack();
        else PlayBackgroundTrack();
    }

    [Operation]
    public void ToggleSFXTrack()
    {
        PrefersSFXOff = !PrefersSFXOff;
        SetPreferredSFXMuteState();
    }

    public void SetSFXMuteState(bool isMuted) =>
        sfxMixer?.FindSnapshot(isMuted ? SFX_MIXER_MUTED_SNAPSHOT : SFX_MIXER_NORMAL_SNAPSHOT)?.Apply();

    /// <summary>Mutes all sounds without changing the player's setting.</summary>
    [Operation]
    public void MuteSFX() => SetSFXMuteState(true);

    [Operation]
    public void UnmuteSFX() => SetSFXMuteState(false);

    /// <summary>Applies the player's setting, also to the loading screen's sounds, which <see cref="MuteSFX"/> doesn't affect.</summary>
    [Operation]
    public void SetPreferredSFXMuteState()
    {
        SetSFXMuteState(PrefersSFXOff);
        sfxMixer?.FindSnapshot(PrefersSFXOff ? LoadingScreenMutedSnapshot : LoadingScreenNormalSnapshot)?.Apply();
    }

    public SoundGroup? GetSFXMixerGroup() => sfxMixerGroup;

    private static void Store(string key, bool value)
    {
        Settings.SetFlag(key, value);
        Settings.Flush();
    }

    private IEnumerator<Wait> WaitAndResetBackgroundTrack(Action? onCompleted)
    {
        try
        {
            // Playback may not be reported right after Play. Without this wait, the next one could
            // end at once and the music would cut off the clip.
            yield return Wait.Until(() => bgAudioSource.IsPlaying);
            yield return Wait.While(() => bgAudioSource.IsPlaying);
            PlayBackgroundTrack();
        }
        finally { onCompleted?.Invoke(); }
    }
}
