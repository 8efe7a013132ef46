namespace Engine.Animation;

/// <summary>From a time on, a part shows a picture; null gives it back.</summary>
internal readonly record struct WearKey(float Time, string? Picture);
