using Engine.Audio;
using Engine.Objects;
using Engine.Storage;

namespace Game.App.Audio;

/// <summary>Plays the music of a scene, and knows whether the player wants to hear music and sounds at all.</summary>
public sealed class AudioPlayer : Component
{
    private const string PREF_MUSIC_OFF_KEY = "MusicIsOff";
    private const string PREF_SFX_OFF_KEY = "SFXIsOff";
    private const string SFX_MIXER_NORMAL_SNAPSHOT = "Normal";
    private const string SFX_MIXER_MUTED_SNAPSHOT = "Muted";
    private const string CurtainNormal = "CurtainNormal";
    private const string CurtainMuted = "CurtainMuted";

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
    private Routine? returning;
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
        if (playBGTrackOnAwake && Instance == this) PlayBackgroundTrack();
        SetPreferredSFXMuteState();
        musicToggle?.SetState(!PrefersMusicOff);
        sfxToggle?.SetState(!PrefersSFXOff);
    }

    [Operation]
    public void PlayBackgroundTrack() => PlayBackgroundTrack(null);

    /// <summary>Plays the scene's own music, or another track once, after which the music comes back.</summary>
    /// <param name="onCompleted">Called when that other track is over.</param>
    public void PlayBackgroundTrack(Sound? clip, Action? onCompleted = null)
    {
        if (PrefersMusicOff) return;
        StopRoutine(returning);
        bgAudioSource.Loop = clip is null;
        if (clip is null) defaultBGSnapshot?.MoveTo(timeToTransitionToBG);
        else temporaryBGSnapshot?.MoveTo(timeToTransitionToTempBG);
        isPlayingBackgroundTrack = true;
        bgAudioSource.Sound = clip ?? backgroundTrack;
        bgAudioSource.Play();
        if (clip is not null) returning = StartRoutine(WaitAndResetBackgroundTrack(onCompleted));
    }

    [Operation]
    public void StopBackgroundTrack()
    {
        if (!isPlayingBackgroundTrack) return;
        StopRoutine(returning); // or the music would be back in the next frame
        bgAudioSource.Stop();
        isPlayingBackgroundTrack = false;
    }

    [Operation]
    public void ToggleBackgroundTrack()
    {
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

    public void SetSFXMuteState(bool isMuted) => sfxMixer?.Snapshot(isMuted ? SFX_MIXER_MUTED_SNAPSHOT : SFX_MIXER_NORMAL_SNAPSHOT)?.MoveTo();

    /// <summary>Silences the sounds for now; what the player prefers stays as it is.</summary>
    [Operation]
    public void MuteSFX() => SetSFXMuteState(true);

    [Operation]
    public void UnmuteSFX() => SetSFXMuteState(false);

    /// <summary>Back to what the player prefers. The curtain hears of nothing else: it sounds while everything behind it is silenced.</summary>
    [Operation]
    public void SetPreferredSFXMuteState()
    {
        SetSFXMuteState(PrefersSFXOff);
        sfxMixer?.Snapshot(PrefersSFXOff ? CurtainMuted : CurtainNormal)?.MoveTo();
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
            yield return Wait.Until(() => bgAudioSource.IsPlaying);
            yield return Wait.While(() => bgAudioSource.IsPlaying);
            PlayBackgroundTrack();
        }
        finally { onCompleted?.Invoke(); }
    }
}
