namespace Workshop.Sound;

/// <summary>One of the sine tones of a struck sound. Its frequency and its time to fade are relative to those of the note.</summary>
public readonly record struct Partial(double Ratio, double Level, double Ring);
