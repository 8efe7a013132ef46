namespace Engine.Dolls;

/// <summary>What the rig says about a seat that belongs to somebody.</summary>
/// <param name="Rise">How far it lifts the feet off the floor, in world units.</param>
/// <param name="Pose">In which she sits in it.</param>
/// <param name="LeftFor">Poses for which she leaves it.</param>
internal sealed record Seat(float Rise, string Pose, IReadOnlyList<string> LeftFor);
