using System.Numerics;

namespace Game.Diy.AugmentedReality;

/// <summary>What changed about the pictures in the camera's view.</summary>
public sealed record TrackedImages(IReadOnlyList<TrackedImages.Image> Added, IReadOnlyList<TrackedImages.Image> Updated, IReadOnlyList<TrackedImages.Image> Removed)
{
    /// <param name="Name">The one that it was added with.</param>
    /// <param name="Position">In the scene.</param>
    /// <param name="State">How well it is seen, for whoever looks for faults.</param>
    public readonly record struct Image(string Name, Vector3 Position, string State = "Tracking");
}
