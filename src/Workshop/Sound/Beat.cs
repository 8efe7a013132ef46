namespace Workshop.Sound;

/// <summary>A note or chord name in a row of bars, with its start in the part and its length, both in beats.</summary>
public readonly record struct Beat(double Start, double Length, string Word);
