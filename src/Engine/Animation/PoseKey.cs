namespace Engine.Animation;

/// <summary>At a time, a doll holds itself in a pose of the rig; null is its own.</summary>
internal readonly record struct PoseKey(float Time, string? Pose);
