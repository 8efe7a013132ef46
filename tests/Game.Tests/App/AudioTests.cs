/*
 * Tests background music, short fanfares and sound effects in a small scene. AudioPlayer plays the
 * music on its own SoundSource and goes back to the tune after a fanfare. SFXPlayer plays an
 * item's clips on a source borrowed from AudioSourcePool. Switching music or effects off is stored
 * in the settings, so it outlasts game.Restart. The times in the tests depend on the lengths of
 * "beep" and "fanfare", so changing those sounds can break them.
 */
using Engine.Audio;
using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App.Audio;

namespace Game.Tests.App;

public sealed class AudioTests : IDisposable
{
    private const string Scene = """
        {
          "extends": "stage",
          "#Sound": {
            "AudioPlayer": {
              "backgroundTrack": "tune", "playBGTrackOnAwake": true, "sfxMixer": "Effects", "musicToggle": "#MusicSwitch",
              "sfxToggle": "#SoundSwitch"
            },
            "AudioSourcePool": { "template": "Voice", "parent": "#Sound" }
          },
          "#MusicSwitch": { "UI.Toggle": { "onObj": "#On", "offObj": "#Off" }, "#On": {}, "#Off": {} },
          "#SoundSwitch": { "UI.Toggle": { "onObj": "#On", "offObj": "#Off" }, "#On": {}, "#Off": {} },
          "#Duck": { "SFXPlayer": { "audioClip01": "beep", "audioClip02": "fanfare" } }
        }
        """;

    /// <summary>
    /// The two snapshots set the group "beep" to 1 or 0, so its level tells whether the effects are
    /// muted.
    /// </summary>
    private const string Mixer = """
        {
          "SoundGroup": { "beep": {} },
          "MixerSnapshot": { "Effects/Normal": { "levels": { "beep": 1 } }, "Effects/Muted": { "levels": { "beep": 0 } } },
          "Mixer": { "Effects": { "snapshots": ["Effects/Normal", "Effects/Muted"] } }
        }
        """;

    private readonly SmallGame game = new(Scene, """ "Voice": { "SoundSource": {} } """, assets: Mixer);

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Read anew at each use, because a restart replaces the player and with it the music source.
    /// </summary>
    private static AudioPlayer Player => AudioPlayer.Instance!;

    private static SoundSource Music => Player.Get<SoundSource>()!;

    private static float EffectsLevel => Assets.Get<SoundGroup>("beep").Level;

    [Fact]
    public void The_background_music_resumes_after_a_fanfare()
    {
        var isOver = false;
        Assert.Equal("tune", Music.Sound!.Name);
        Player.PlayBackgroundTrack(Assets.Get<Sound>("fanfare"), () => isOver = true);
        // The fanfare is still playing after 0.4 seconds and over after 0.6, so its length lies in
        // between.
        game.Run(0.4);
        Assert.Equal(("fanfare", false), (Music.Sound.Name, isOver));
        game.Run(0.2);
        Assert.Equal(("tune", true, true), (Music.Sound.Name, Music.IsPlaying, isOver));
        game.Run(2);
        Assert.True(Music.IsPlaying);
    }

    [Fact]
    public void Music_stopped_during_a_fanfare_does_not_resume()
    {
        var isOver = false;
        Player.PlayBackgroundTrack(Assets.Get<Sound>("fanfare"), () => isOver = true);
        Player.StopBackgroundTrack();
        game.Run(1);
        // The callback runs even though the fanfare was cut short, so a caller waiting for it
        // isn't left hanging.
        Assert.Equal((false, true), (Music.IsPlaying, isOver));
    }

    [Fact]
    public void Stopping_a_fanfare_that_was_started_twice_resumes_the_background_music()
    {
        var duck = game.Get<SFXPlayer>();
        duck.PlayBGTrackClip02();
        game.Run(0.1);
        // The second start happens while the fanfare is the current track. If it were remembered
        // as the music to return to, Stop would bring back the fanfare and not "tune".
        duck.PlayBGTrackClip02();
        game.Run(0.1);
        duck.Stop();
        Assert.Equal(("tune", true), (Music.Sound!.Name, Music.IsPlaying));
    }

    [Fact]
    public void Music_and_sound_effects_stay_switched_off_after_a_restart()
    {
        Player.ToggleBackgroundTrack();
        Player.ToggleSFXTrack();
        Assert.Equal((false, 0f), (Music.IsPlaying, EffectsLevel));
        game.Restart();
        Assert.Equal((false, 0f), (Music.IsPlaying, EffectsLevel));
        Assert.Equal((false, false), (game.Get<Trellum.UI.Toggle>("MusicSwitch").IsOn, game.Get<Trellum.UI.Toggle>("SoundSwitch").IsOn));
        // With the music switched off, a fanfare stays silent as well.
        Player.PlayBackgroundTrack(Assets.Get<Sound>("fanfare"));
        Assert.False(Music.IsPlaying);
        // UnmuteSFX is temporary and leaves the stored choice alone, so SetPreferredSFXMuteState
        // returns to muted.
        Player.UnmuteSFX();
        Player.SetPreferredSFXMuteState();
        Assert.Equal(0, EffectsLevel);
        Player.ToggleBackgroundTrack();
        Player.ToggleSFXTrack();
        Assert.Equal(
            (true, 1f, false, false),
            (Music.IsPlaying, EffectsLevel, Settings.GetFlag("MusicIsOff"), Settings.GetFlag("SFXIsOff")));
    }

    [Fact]
    public void An_item_uses_one_pooled_sound_source_and_returns_the_source_after_playing()
    {
        var duck = game.Get<SFXPlayer>();
        duck.PlaySFXClip01();
        // The second play comes at 0.1 seconds while the first still sounds, and must restart the
        // same source rather than borrow another. At 0.25 seconds it is still playing and the pool
        // is empty; at 0.4 it has ended and the source is back.
        game.Run(0.1);
        duck.PlaySFXClip01();
        game.Run(0.15);
        var source = Assert.Single(Scenes.All<SoundSource>(), source => source != Music);
        Assert.True(source.IsPlaying);
        Assert.Empty(AudioSourcePool.Instance!.Available);
        game.Run(0.15);
        Assert.Equal([source], AudioSourcePool.Instance.Available);
        duck.Mute();
        duck.PlaySFXClip01();
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void Playing_an_unassigned_sound_logs_an_error()
    {
        // The scene gives the duck clips 01 and 02 only, so the third is null.
        game.Get<SFXPlayer>().PlaySFXClip03();
        Assert.Equal("SFXPlayer: AudioClip is null", Assert.Single(game.Problems));
    }
}
