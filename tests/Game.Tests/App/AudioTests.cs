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
            "AudioPlayer": { "backgroundTrack": "tune", "playBGTrackOnAwake": true, "sfxMixer": "Effects", "musicToggle": "#MusicSwitch", "sfxToggle": "#SoundSwitch" },
            "AudioSourcePool": { "template": "Voice", "parent": "#Sound" }
          },
          "#MusicSwitch": { "UI.Toggle": { "onObj": "#On", "offObj": "#Off" }, "#On": {}, "#Off": {} },
          "#SoundSwitch": { "UI.Toggle": { "onObj": "#On", "offObj": "#Off" }, "#On": {}, "#Off": {} },
          "#Duck": { "SFXPlayer": { "audioClip01": "beep", "audioClip02": "fanfare" } }
        }
        """;

    private const string Mixer = """
        {
          "SoundGroup": { "beep": {} },
          "MixerSnapshot": { "Effects/Normal": { "levels": { "beep": 1 } }, "Effects/Muted": { "levels": { "beep": 0 } } },
          "Mixer": { "Effects": { "snapshots": ["Effects/Normal", "Effects/Muted"] } }
        }
        """;

    private readonly SmallGame game = new(Scene, """ "Voice": { "SoundSource": {} } """, assets: Mixer);

    public void Dispose() => game.Dispose();

    private static AudioPlayer Player => AudioPlayer.Instance!;

    private static SoundSource Music => Player.Get<SoundSource>()!;

    private static float Effects => Assets.Get<SoundGroup>("beep").Level;

    [Fact]
    public void A_fanfare_takes_the_place_of_the_music_until_it_is_over()
    {
        var isOver = false;
        Assert.Equal("tune", Music.Sound!.Name);
        Player.PlayBackgroundTrack(Assets.Get<Sound>("fanfare"), () => isOver = true);
        game.Run(0.4);
        Assert.Equal(("fanfare", false), (Music.Sound.Name, isOver));
        game.Run(0.2);
        Assert.Equal(("tune", true, true), (Music.Sound.Name, Music.IsPlaying, isOver));
        game.Run(2);
        Assert.True(Music.IsPlaying);
    }

    [Fact]
    public void Music_that_is_stopped_in_a_fanfare_stays_silent()
    {
        var isOver = false;
        Player.PlayBackgroundTrack(Assets.Get<Sound>("fanfare"), () => isOver = true);
        Player.StopBackgroundTrack();
        game.Run(1);
        Assert.Equal((false, true), (Music.IsPlaying, isOver));
    }

    [Fact]
    public void The_music_is_back_when_a_thing_falls_silent_in_its_second_fanfare()
    {
        var duck = game.Get<SFXPlayer>();
        duck.PlayBGTrackClip02();
        game.Run(0.1);
        duck.PlayBGTrackClip02();
        game.Run(0.1);
        duck.Stop();
        Assert.Equal(("tune", true), (Music.Sound!.Name, Music.IsPlaying));
    }

    [Fact]
    public void What_the_player_switched_off_is_off_the_next_time_too()
    {
        Player.ToggleBackgroundTrack();
        Player.ToggleSFXTrack();
        Assert.Equal((false, 0f), (Music.IsPlaying, Effects));
        game.Restart();
        Assert.Equal((false, 0f), (Music.IsPlaying, Effects));
        Assert.Equal((false, false), (game.Get<Trellum.UI.Toggle>("MusicSwitch").IsOn, game.Get<Trellum.UI.Toggle>("SoundSwitch").IsOn));
        Player.PlayBackgroundTrack(Assets.Get<Sound>("fanfare"));
        Assert.False(Music.IsPlaying);
        Player.UnmuteSFX();
        Player.SetPreferredSFXMuteState();
        Assert.Equal(0, Effects);
        Player.ToggleBackgroundTrack();
        Player.ToggleSFXTrack();
        Assert.Equal((true, 1f, false, false), (Music.IsPlaying, Effects, Settings.GetFlag("MusicIsOff"), Settings.GetFlag("SFXIsOff")));
    }

    [Fact]
    public void A_thing_borrows_one_source_for_as_long_as_it_sounds()
    {
        var duck = game.Get<SFXPlayer>();
        duck.PlaySFXClip01();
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
    public void An_empty_slot_is_named()
    {
        game.Get<SFXPlayer>().PlaySFXClip03();
        Assert.Equal("SFXPlayer: AudioClip is null", Assert.Single(game.Complaints));
    }
}
