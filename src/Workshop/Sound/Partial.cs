namespace Workshop.Sound;

/// <summary>One of the pure tones that make up a struck sound, measured against the lowest: pitch, loudness, time to ring.</summary>
public readonly record struct Partial(double Ratio, double Level, double Ring);
