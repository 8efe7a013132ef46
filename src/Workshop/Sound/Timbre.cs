namespace Workshop.Sound;

/// <summary>What tells a flute from a voice: the overtones of a held note and the sound of its breath.</summary>
public abstract class Timbre
{
    /// <summary>How loud the tone and each of its overtones is.</summary>
    public double[] Levels { get; protected init; } = [];

    /// <summary>Nobody holds a note quite still: how the pitch strays next, in cents.</summary>
    public virtual double Stray(double cents, Random dice) => cents;

    /// <summary>Follows the note's pitch; along tells, from 0 to 1, how much of the note is over.</summary>
    public abstract void Follow(double hertz, double along);

    /// <summary>What becomes of the air that is blown.</summary>
    public abstract double Breathe(double air, double strength, double seconds);
}
