namespace Engine.Animation;

/// <summary>The garment that a limb shows from a given time on; null for the one that it shows without the clip.</summary>
internal readonly record struct WearKey(float Time, string? Garment);
