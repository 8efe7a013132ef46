using System.Numerics;

namespace Game.Diy.AugmentedReality;

/// <summary>Tells which pictures in the camera's view were detected, have moved, or were lost.</summary>
public sealed record TrackedImages(
    IReadOnlyList<TrackedImages.Image> Added, IReadOnlyList<TrackedImages.Image> Updated, IReadOnlyList<TrackedImages.Image> Removed)
{
    /// <param name="Name">The name under which the picture was added.</param>
    /// <param name="Position">The position in the scene.</param>
    /// <param name="State">How well the picture is tracked, for debugging.</param>
    public readonly record struct Image(string Name, Vector3 Position, string State = "Tracking");
}
