using static Workshop.Sound.Recording;

namespace Workshop.Sound;

/// <summary>Plays all lines of a sound file together, and prepares the recording for the game.</summary>
public sealed class SoundRenderer
{
    private const double EffectPeak = -3; // decibels
    private const double MusicPeak = -9; // decibels

    /// <summary>The lines of an effect that apply to the whole sound, and not to an instrument.</summary>
    private static readonly string[] Settings = ["seed", "loop", "room"];

    private readonly List<SoundLine> lines;
    private readonly Random random;
    private readonly bool isMusic;
    private readonly Recording recording;

    private SoundRenderer(List<SoundLine> lines, int take)
    {
        this.lines = lines;
        random = new Random((int)GetSetting("seed", 1) + 1000 * take);
        isMusic = lines.Exists(line => line.Name == "play");
        var score = isMusic
            ? new Score(lines, random, GetSetting("tempo", 100), (int)GetSetting("beats", 4), GetSetting("swing", 0)) : null;
        recording = new Recording(isMusic, score?.Seconds ?? GetSetting("loop", 0));

        if (score is null)
        {
            foreach (var line in lines.Where(line => !Settings.Contains(line.Name))) Play(line);
        }
        else
        {
            foreach (var note in score.GetNotes()) Play(note);
        }
        Finish();
    }

    /// <summary>Records a sound. Each take is a little different, and the game uses take 0.</summary>
    public static Recording Record(IEnumerable<string> text, int take) => new SoundRenderer(SoundLine.ReadAll(text), take).recording;

    private double GetSetting(string name, double defaultValue) => lines.Find(line => line.Name == name)?.Number ?? defaultValue;

    /// <summary>Plays the notes of an effect's line one after the other, with its repetitions and random variations.</summary>
    private void Play(SoundLine line)
    {
        var count = (int)line.GetValue("times", 1, random) * line.Words.Length;
        var loose = line.GetValue("loose", 0, random);
        // Notes with random start times don't wait for each other.
        var usualWait = line.GetText("at", "").Contains('~') ? 0 : .1;
        var wait = 0.0;
        for (var i = 0; i < count; i++)
        {
            var progress = count > 1 ? i / (count - 1.0) : 0;
            var every = line.GetValue("every", usualWait, random, progress);
            var deviation = i > 0 ? loose * (random.NextDouble() - .5) : 0;
            var at = wait + every * deviation + line.GetValue("at", 0, random, progress);
            var level = line.GetValue("level", 1, random, progress) * (1 - loose * random.NextDouble());
            foreach (var word in line.Words[i % line.Words.Length].Split('+'))
            {
                var pitch = line.ReadValue(word, random).Multiply(1 + deviation / 9);
                Play(new Note(line, pitch, at, line.GetValue("long", -1, random, progress), level, progress, random));
            }
            wait += every;
        }
    }

    private void Play(Note note)
    {
        var name = note.Line.Name == "voice" ? note.Line.Words.ElementAtOrDefault(1) ?? "" : note.Line.Name;
        var instrument = Instruments.Find(name) ?? throw note.Line.Fault($"there is no instrument '{name}'");
        var wave = instrument.Play(note, recording.Loop);
        var (right, left) = Math.SinCos(Math.PI / 4 * (1 + note["pan", 0]));
        recording.Add(
            wave, (int)Math.Round(note.At * Rate),
            isMusic ? [(float)(note.Level * left), (float)(note.Level * right)] : [(float)note.Level]);
    }

    private void Finish()
    {
        if (!recording.IsLoop) recording.TrimAfter(.75);
        Reverb.AddTo(recording, GetSetting("room", isMusic ? .25 : .08), isMusic ? 1.3 : .6);
        if (!recording.IsLoop) Trim();
        if (isMusic) recording.Halve(); // pieces are long, and little in them is above 4 kHz
        if (!isMusic) PeakCompressor.Compress(recording.Channels[0], recording.IsLoop, 8.5);
        SetPeak(isMusic ? MusicPeak : EffectPeak);
    }

    /// <summary>Removes the inaudible end of the sound, and fades both ends to zero.</summary>
    private void Trim()
    {
        var samples = recording.Channels[0];
        var floor = samples.Max(Math.Abs) * .0006;
        recording.Resize(Math.Max(Rate / 10, Array.FindLastIndex(samples, sample => Math.Abs(sample) > floor) + 1));

        samples = recording.Channels[0];
        var tail = samples.Length / 4;
        for (var i = 0; i < tail; i++) samples[^(i + 1)] *= Easing.Rise(i / (double)tail);
        for (var i = 0; i < 32; i++) samples[i] *= i / 32f;
    }

    private void SetPeak(double decibels)
    {
        var peak = recording.Channels.Max(samples => samples.Max(Math.Abs)) + 1e-9;
        var gain = (float)(Math.Pow(10, decibels / 20) / peak);
        foreach (var samples in recording.Channels)
        {
            for (var i = 0; i < samples.Length; i++) samples[i] *= gain;
        }
    }
}
