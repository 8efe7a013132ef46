namespace Engine.Animation;

/// <summary>The pose that a doll takes at a given time, by its name in the rig; null is the doll's resting pose.</summary>
internal readonly record struct PoseKey(float Time, string? Pose);
