/*
 * Tests sounds at two levels: SoundSource components played by a headless game, and Voice objects
 * whose samples are mixed and read directly. WriteWave and WriteMusic create files in the game's
 * data folder, LoadSound waits until a file is read, and ReadLeftChannel mixes a voice and returns
 * one channel. Reading moves a voice on, so successive reads in a test continue where the last one
 * ended, and their lengths matter. Tests of damaged files look for the report in the game's
 * Problems.
 */
using Engine.Audio;
using Engine.Objects;
using Engine.Platform;
using Workshop.Sound;
using Recording = Workshop.Sound.Recording;
using Sound = Engine.Audio.Sound;

namespace Engine.Tests.Audio;

public sealed class SoundTests : IDisposable
{
    private const int Rate = 44100;

    private readonly HeadlessGame game = new();

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(0.19f, 1, 6)]
    [InlineData(0.19f, 2, 3)]
    [InlineData(0.001f, 1, 1)] // code that waits for the end has to see the sound playing first
    public void A_sound_stops_playing_after_its_length_divided_by_its_pitch(float seconds, float pitch, int frames)
    {
        // Pitch 2 halves 0.19 seconds to 0.095 and the frames from 6 to 3, while 0.001 seconds,
        // just 44 samples, still last one frame.
        var source = AddSource(WriteWave(new short[(int)(seconds * Rate)]));
        source.Pitch = pitch;
        source.Play();
        var played = 0;
        for (; source.IsPlaying; played++) game.RunFrame();
        Assert.Equal(frames, played);
    }

    [Fact]
    public void A_hidden_sound_stops_and_restarts_only_if_set_to_play_at_start()
    {
        var source = AddSource(WriteWave(new short[Rate]));
        source.Play();
        source.Object.Active = false;
        Assert.False(source.IsPlaying);
        source.Object.Active = true;
        Assert.False(source.IsPlaying);

        source.Object.Active = false;
        source.PlaysAtStart = true;
        source.Object.Active = true;
        Assert.True(source.IsPlaying);
    }

    [Fact]
    public void Sounds_keep_playing_while_game_time_is_stopped()
    {
        var source = AddSource(WriteWave(new short[Rate / 2]));
        source.Play();
        Time.Scale = 0;
        // The sound lasts 0.5 seconds, so it would still be playing after this if it followed the
        // stopped game time.
        game.Run(0.6);
        Assert.False(source.IsPlaying); // the sound has played to its end
    }

    [Fact]
    public void A_damaged_file_is_reported_once_and_its_sound_ends()
    {
        var file = Path.Combine(game.DataFolder, "broken.wav");
        File.WriteAllText(file, "RIFF and nothing more");
        var source = AddSource(file);

        for (var time = 0; time < 2; time++)
        {
            source.Play();
            game.Run(0.1);
            Assert.False(source.IsPlaying);
        }

        Assert.Contains(file, Assert.Single(game.Problems));
    }

    [Fact]
    public void Packed_music_sounds_like_the_original_and_loops_without_a_gap()
    {
        var voice = new Voice(LoadSound(WriteMusic()), isLoop: true) { Volume = 1 };
        // Three seconds cover two rounds of the 1.5-second loop. The tone completes 880 × 1.5 =
        // 1320 whole periods in a round, so one sine describes both, and a shift by a single
        // sample would change it by up to 0.038 and exceed the tolerance.
        var samples = ReadLeftChannel(voice, 3 * Rate);
        Assert.All(samples.Index(), sample => Assert.Equal(GetToneSample(sample.Index), sample.Item, 0.02f));
    }

    [Theory]
    [InlineData(0, 0, 3)] // truncated
    [InlineData(6000, 4096, 0)] // a power cut can leave zeros in a file
    public void Damaged_music_is_silent_and_reported(int offset, int size, int missing)
    {
        var file = WriteMusic();
        var bytes = File.ReadAllBytes(file);
        bytes.AsSpan(offset, size).Clear();
        File.WriteAllBytes(file, bytes[..^missing]);
        // The undamaged tone is 0 at its first sample but about 0.04 at its second, so two samples
        // are enough to tell silence from music.
        Assert.Equal([0, 0], ReadLeftChannel(new Voice(LoadSound(file), isLoop: true) { Volume = 1 }, 2));
        Assert.Contains(file, Assert.Single(game.Problems));
    }

    [Fact]
    public void A_loop_continues_with_its_first_sample_without_a_gap()
    {
        var voice = MakeLoop(0, 8192, 16384, 24576);
        voice.Volume = 0.5f;
        // A 16-bit sample is divided by 32768: 8192 becomes 0.25, and half the volume makes it
        // 0.125. The fifth sample is the first again.
        Assert.Equal([0, 0.125f, 0.25f, 0.375f, 0, 0.125f], ReadLeftChannel(voice, 6));
    }

    [Fact]
    public void Volume_changes_and_stops_are_gradual()
    {
        var voice = MakeLoop(16384);
        voice.Volume = 1;
        Assert.Equal([0.5f, 0.5f], ReadLeftChannel(voice, 2));

        voice.Volume = 0;
        // The change is spread over the four samples of this read, in steps of 0.125 from 0.5 down
        // to 0.
        Assert.Equal([0.375f, 0.25f, 0.125f, 0], ReadLeftChannel(voice, 4));

        voice.Volume = 1;
        // Brings the volume back to 1, so that the stop starts its fade from the full 0.5.
        ReadLeftChannel(voice, 4);
        voice.IsStopping = true;
        Assert.Equal([0.375f, 0.25f, 0.125f, 0], ReadLeftChannel(voice, 4));
        Assert.True(voice.HasEnded);
    }

    [Fact]
    public void A_stopped_sound_ends_when_it_has_faded_out()
    {
        var voice = new Voice(LoadSound(WriteWave(16384)), isLoop: true) { Volume = 1, FadeOut = 0.5f };
        ReadLeftChannel(voice, 1);
        voice.IsStopping = true;
        // After half of the 0.5-second fade, half of the level of 0.5 is left.
        Assert.Equal(0.25f, ReadLeftChannel(voice, Rate / 4)[^1], 3);
        Assert.False(voice.HasEnded);
        ReadLeftChannel(voice, Rate / 4 + 1);
        Assert.True(voice.HasEnded);
    }

    [Theory]
    [InlineData(false, 0.2f, 0)] // starting in the middle of a short sound would be a loud click
    [InlineData(false, 0.02f, 0.5f)] // fades in
    [InlineData(true, 0.2f, 0.5f)]
    public void A_sound_muted_too_long_at_its_start_stays_silent_unless_it_loops(bool isLoop, float silence, float expected)
    {
        var samples = new short[Rate];
        Array.Fill(samples, (short)16384);
        var voice = new Voice(LoadSound(WriteWave(samples)), isLoop);
        ReadLeftChannel(voice, (int)(silence * Rate));
        voice.Volume = 1;
        // The rise to the new volume takes up this one-sample read, so the next sample shows the
        // final level.
        ReadLeftChannel(voice, 1);
        Assert.Equal([expected], ReadLeftChannel(voice, 1));
    }

    [Fact]
    public void Many_loud_sounds_together_stay_below_the_maximum_level()
    {
        for (var i = 0; i < 10; i++)
        {
            var voice = MakeLoop(short.MaxValue);
            voice.Volume = 1;
            Voices.Add(voice);
        }

        var samples = new float[8];
        Voices.Mix(samples, Rate);
        // Ten voices near full level would add up to about 10, so the mixer has to compress the
        // sum below 1.
        Assert.All(samples, sample => Assert.InRange(sample, 0.85f, 0.89f));
    }

    [Fact]
    public void Copies_of_a_sound_that_begin_together_are_at_most_twice_as_loud_as_one()
    {
        var sound = LoadSound(WriteWave(8192));
        // The voices share one Sound, which makes them copies. Six times 0.25 would be 1.5, but
        // twice one voice is 0.5.
        for (var i = 0; i < 6; i++) Voices.Add(new Voice(sound, isLoop: true) { Volume = 1 });

        var samples = new float[2];
        Voices.Mix(samples, Rate);
        Assert.InRange(samples[0], 0.25f, 0.5f);
    }

    [Fact]
    public void A_mixer_snapshot_fades_a_group_and_the_groups_within_it()
    {
        var effects = new SoundGroup();
        var hands = new SoundGroup { Within = effects, Volume = 0.5f };

        new MixerSnapshot { Levels = { [effects] = 0 } }.Apply(0.2f);
        game.Run(0.1);
        // Halfway through the fade the outer group is at 0.5, which multiplies with the 0.5 of the
        // inner one.
        Assert.Equal(0.25f, hands.Loudness, 3);
        game.Run(0.1);
        Assert.Equal(0, hands.Loudness);

        new MixerSnapshot { Levels = { [effects] = 1 } }.Apply();
        Assert.Equal(0.5f, hands.Loudness);
    }

    private static SoundSource AddSource(string file) => new SceneObject("Bell").Add<SoundSource>(source => source.Sound = new Sound(file));

    private static float[] ReadLeftChannel(Voice voice, int count)
    {
        var samples = new float[2 * count];
        voice.Mix(samples, Rate);
        // Samples of the two channels alternate, so the even places belong to the left one.
        return [.. samples.Where((_, i) => i % 2 == 0)];
    }

    private Voice MakeLoop(params short[] samples) => new(LoadSound(WriteWave(samples)), isLoop: true);

    private static Sound LoadSound(string file)
    {
        var sound = new Sound(file);
        sound.Read().Wait();
        return sound;
    }

    private static float GetToneSample(double sample) => 0.3f * (float)Math.Sin(Math.Tau * 880 * sample / Rate);

    /// <summary>Writes a single tone of 1.5 seconds in the format of built music, and returns the file's path.</summary>
    private string WriteMusic()
    {
        var music = new Recording(isStereo: true, loopSeconds: 1.5);
        foreach (var samples in music.Channels)
        {
            // Halving keeps the values midway between two samples.
            for (var i = 0; i < samples.Length; i++) samples[i] = GetToneSample(i - 0.5);
        }
        // Samples 0 and 1 hold the tone at -0.5 and 0.5; their middle is 0, so the halved music
        // begins where GetToneSample(0) does.
        music.Halve();
        var file = Path.Combine(game.DataFolder, "tune.wav");
        using var target = File.Create(file);
        WaveFile.Pack(music, target);
        return file;
    }

    private string WriteWave(params short[] samples)
    {
        var file = Path.Combine(game.DataFolder, $"{Guid.NewGuid()}.wav");
        using var writer = new BinaryWriter(File.Create(file));
        writer.Write("RIFF"u8);
        // The size counts what follows this number: 36 bytes of headers and 2 bytes a sample, so
        // 38 for one sample.
        writer.Write(36 + 2 * samples.Length);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)1);
        writer.Write(Rate);
        writer.Write(2 * Rate);
        writer.Write((short)2);
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(2 * samples.Length);
        foreach (var sample in samples) writer.Write(sample);
        return file;
    }
}
