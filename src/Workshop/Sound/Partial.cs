namespace Workshop.Sound;

/// <summary>One of the pure tones in a struck sound, relative to the lowest: frequency, loudness, and time to fade.</summary>
public readonly record struct Partial(double Ratio, double Level, double Ring);
