namespace Engine.Dolls;

/// <summary>A seat that a doll takes everywhere, as the rig describes it.</summary>
/// <param name="Rise">How far it lifts the doll's feet off the floor, in world units.</param>
/// <param name="Pose">The pose in which the doll sits in it.</param>
/// <param name="PosesOutside">The poses for which the doll leaves it.</param>
internal sealed record Seat(float Rise, string Pose, IReadOnlyList<string> PosesOutside);
