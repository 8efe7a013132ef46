namespace Workshop.Sound;

/// <summary>The timbre of a held note: its overtones, and the sound of the breath.</summary>
public abstract class Timbre
{
    /// <summary>The loudness of the tone and each of its overtones.</summary>
    public double[] Levels { get; protected init; } = [];

    /// <summary>Returns the next random deviation of the pitch in cents, because a singer never holds a note perfectly steady.</summary>
    public virtual double DriftPitch(double cents, Random random) => cents;

    /// <summary>Adjusts the timbre to the current pitch. <paramref name="progress"/> is the progress of the note, from 0 to 1.</summary>
    public abstract void SetPitch(double hertz, double progress);

    /// <summary>Turns a sample of noise into the sound of the breath.</summary>
    public abstract double FilterBreath(double air, double strength, double seconds);
}
