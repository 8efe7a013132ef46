/*
 * Checks the finished sounds of the game and the program that makes them. For the first, FindFiles
 * collects the sound texts of the content and the packs, ReadChannels splits the built wave files
 * into channels, and FindFaults measures them. The other tests give short texts to SoundRenderer
 * or Score and check pitch, timing, repeatability and error messages.
 */
using Engine.Platform;
using Workshop.Sound;

namespace Workshop.Tests;

public sealed class SoundsTests
{
    [Fact]
    public void Every_sound_of_the_game_has_the_right_volume_and_no_clicks()
    {
        var files = FindFiles("*.sound");
        Assert.NotEmpty(files);
        Assert.Empty(files.AsParallel().SelectMany(static file =>
        {
            // The path is taken from the folder above the content, so it begins with "content" or
            // "packs" and also fits the built files, where only the ending differs.
            var name = Path.GetRelativePath(Path.Combine(Folder.Content, ".."), file);
            // The build has already rendered the sound to a wave file.
            var wave = Engine.Audio.Recording.Read(Path.Combine(BuiltInContent.Folder!, "..", Path.ChangeExtension(name, ".wav")));
            var isMusic = name.Contains("sounds/music");
            var isLoop = isMusic || File.ReadLines(file).Any(static line => line.StartsWith("loop"));
            return FindFaults(ReadChannels(wave), isLoop, peak: isMusic ? -9 : -3).Select(fault => $"{name} {fault}");
        }));
    }

    [Fact]
    public void Every_sound_of_the_game_is_used_in_its_content()
    {
        var content = string.Concat(FindFiles("*.json").Select(File.ReadAllText));
        // The quotes belong to the search: without them a sound named "ring" would be found inside
        // "string".
        Assert.All(FindFiles("*.sound"), file => Assert.Contains($"\"{Path.GetFileNameWithoutExtension(file)}\"", content));
    }

    [Theory]
    [InlineData("flute A4 long 1", 440)]
    [InlineData("flute 300 long 1", 300)]
    [InlineData("hum Bb3 long 1", 233.08)]
    [InlineData("marimba F#5 ring 2", 739.99)]
    public void Notes_have_their_pitch(string line, double hertz)
    {
        // Skips the start of the note and takes 22050 samples, half a second at 44100 a second.
        // The comment added to the line has to be ignored, but the # in F#5 has to stay part of
        // the note.
        var samples = SoundRenderer.Record([line + " # in tune"], take: 0).Channels[0].AsSpan(8000, 22050);
        var rises = 0;
        for (var i = 1; i < samples.Length; i++) if (samples[i - 1] < 0 && samples[i] >= 0) rises++;
        // Each wave rises through zero once, so 220 rises in half a second mean 440 Hz. One rise
        // more or less changes the result by 2 Hz, hence the 2 added to the one percent.
        Assert.Equal(hertz, rises * 2.0, hertz * 0.01 + 2);
    }

    [Fact]
    public void The_same_take_always_sounds_the_same_and_other_takes_differ()
    {
        string[] text = ["block 500~700 440 times 3 loose .5", "noise 900 long .2"];
        Assert.Equal(SoundRenderer.Record(text, 1).Channels[0], SoundRenderer.Record(text, 1).Channels[0]);
        Assert.NotEqual(SoundRenderer.Record(text, 1).Channels[0], SoundRenderer.Record(text, 2).Channels[0]);
    }

    [Fact]
    public void A_score_is_turned_into_notes_with_the_right_time_and_pitch()
    {
        // At tempo 60 a beat lasts one second and a bar of four beats 4 seconds, so two parts of
        // two bars last 16. In the tune, "-_E5" splits the second beat: E5 begins at 1.5 and the
        // dot holds it for one more beat, 1.5 seconds in all. Part B takes the chords and the bass
        // from A and replaces only the tune.
        string[] text =
        [
            "voice tune flute", "voice low bass from G2",
            "part A", "chords C | Am7/G", "tune G5 -_E5 . - | 1 . 2 .", "low = r f",
            "part B like A", "tune C5 | -",
            "play A B",
        ];
        var score = new Score(SoundLine.ReadAll(text), new Random(1), tempo: 60, beats: 4, swing: 0);
        // Turns the frequency into a key number, where 440 Hz is 69 and each octave adds 12, so G5
        // becomes 79.
        var notes = score.GetNotes().Select(note => (
            note.Line.FirstWord, At: Math.Round(note.At, 1), Key: Math.Round(69 + 12 * Math.Log2(note.Pitch.Start / 440)),
            Long: Math.Round(note.Seconds, 1)));

        Assert.Equal(16, score.Seconds);
        Assert.Equal(
            [
                ("tune", 0, 79, 1), ("tune", 1.5, 76, 1.5), ("tune", 4, 48, 2), ("tune", 6, 52, 2),
                ("low", 0, 48, 2), ("low", 2, 43, 2), ("low", 4, 43, 2), ("low", 6, 52, 2),
                ("tune", 8, 72, 4),
                ("low", 8, 48, 2), ("low", 10, 43, 2), ("low", 12, 43, 2), ("low", 14, 52, 2),
            ],
            notes);
    }

    [Theory]
    [InlineData("trumpet C4", "line 2: there is no instrument 'trumpet'")]
    [InlineData("marimba H4", "line 2: 'H4' is no note and no number")]
    [InlineData("marimba C4 level", "line 2: 'level' is not a key with a value")]
    [InlineData("man 200 vowel x", "line 2: 'x' is no vowel")]
    [InlineData("loop", "line 2: something is missing after 'loop'")]
    [InlineData("play A", "line 2: there is no part 'A'")]
    public void A_mistake_is_reported_with_its_line(string line, string message)
    {
        var fault = Assert.Throws<FormatException>(() => SoundRenderer.Record(["# a comment", line], take: 0));
        Assert.Equal(message, fault.Message);
    }

    private static List<string> FindFiles(string pattern) =>
    [
        .. new[] { Folder.Content, Folder.Packs }.SelectMany(folder => Directory.GetFiles(folder, pattern, SearchOption.AllDirectories))
    ];

    /// <summary>
    /// The samples of the channels alternate in the wave, so each moment has one value per channel,
    /// starting at GetSampleIndex. Dividing by the largest short makes full volume 1, which is 0
    /// dB.
    /// </summary>
    private static float[][] ReadChannels(Engine.Audio.Recording wave)
    {
        var channels = new float[wave.Channels][];
        foreach (ref var samples in channels.AsSpan()) samples = new float[wave.Length];
        for (var i = 0; i < wave.Length; i++)
            for (var (channel, at) = (0, wave.GetSampleIndex(i)); channel < wave.Channels; channel++)
                channels[channel][i] = wave.Samples[at + channel] / (float)short.MaxValue;
        return channels;
    }

    private static IEnumerable<string> FindFaults(float[][] channels, bool isLoop, double peak)
    {
        // A peak of about 0.71 gives -3 dB and one of 0.35 gives -9. Silence gives minus infinity
        // and is reported as well.
        var loudest = 20 * Math.Log10(channels.Max(samples => samples.Max(Math.Abs)));
        // The comparison is negated so that NaN, for which each comparison is false, counts as a
        // fault too. The check of the average below does the same.
        if (!(Math.Abs(loudest - peak) < 0.4)) // compression changes the peaks of music a little
            yield return $"peaks at {loudest:F1} dB";
        foreach (var samples in channels)
        {
            var sum = 0.0;
            var steepest = 0f;
            for (var i = 1; i < samples.Length; i++)
            {
                sum += samples[i];
                steepest = Math.Max(steepest, Math.Abs(samples[i] - samples[i - 1]));
            }
            if (!(Math.Abs(sum / samples.Length) < 0.0002)) yield return "leans to one side";
            // A loop jumps from its last sample to the first. That is heard as a click if the jump
            // is larger than the steepest step within the sound: from -0.1 to 0.1 is too much if
            // no other step exceeds 0.15. Other sounds have to begin and end close to zero
            // instead.
            if (isLoop && Math.Abs(samples[0] - samples[^1]) > steepest) yield return "clicks when it starts over";
            if (!isLoop && Math.Abs(samples[0]) + Math.Abs(samples[^1]) > 0.001) yield return "clicks at an end";
        }
    }
}
