namespace Engine.Animation;

/// <summary>The picture of the wardrobe that a limb shows from a given time on; null for what it shows without the clip.</summary>
internal readonly record struct WearKey(float Time, string? Picture);
