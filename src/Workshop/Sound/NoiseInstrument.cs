namespace Workshop.Sound;

/// <summary>
/// Noise around a pitch, for rustling, brushing and breathing. Sound files can set the width of its band in octaves, and how much
/// its loudness varies ("grain").
/// </summary>
public sealed class NoiseInstrument : IInstrument
{
    private const int GrainLength = 600; // samples

    public float[] Play(Note note, int loop)
    {
        var envelope = Envelope.Create(note, loop, .004, .06);
        var width = note["width", 1.5];
        var grain = note["grain", 0];
        var previousGrainLevel = 1.0;
        var nextGrainLevel = 1.0;
        var gain = 1.0;
        var first = new BandPassFilter();
        var second = new BandPassFilter();
        var wave = new float[envelope.Length];
        for (var i = 0; i < wave.Length; i++)
        {
            if (i % 32 == 0)
            {
                var pitch = note.Pitch.Evaluate(i / (double)wave.Length);
                first.SetFrequency(pitch, width);
                second.SetFrequency(pitch, width);
                gain = Math.Sqrt(4000 / (pitch * width));
            }
            if (i % GrainLength == 0)
            {
                previousGrainLevel = nextGrainLevel;
                nextGrainLevel = 1 - grain + 2.2 * grain * Math.Pow(note.Random.NextDouble(), 2);
            }

            var grainLevel = previousGrainLevel + (nextGrainLevel - previousGrainLevel) * (i % GrainLength / (double)GrainLength);
            double fadeOut = envelope.GetFadeOut(i);
            var fade = envelope.GetFadeIn(i) * fadeOut;
            // Where a loop closes, two noises overlap. Their powers add up, not their amplitudes.
            var level = envelope.FillsLoop ? Math.Sqrt(fade) : fade * fadeOut * fadeOut;
            wave[i] = (float)(second.Filter(first.Filter(note.Random.NextDouble() * 2 - 1)) * gain * grainLevel * level);
        }
        return wave;
    }
}
