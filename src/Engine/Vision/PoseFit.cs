using System.Numerics;

namespace Engine.Vision;

/// <summary>Computes the pose of a picture that fits several pairs of corners best, by least squares.</summary>
internal struct PoseFit
{
    private const float Unit = 100; // pixels; keeps the sums small enough to be precise

    private Matrix4x4 known; // sum of the products of each known position with itself
    private Vector3 seenX; // sum of the known positions, each multiplied by its x in the camera image
    private Vector3 seenY; // sum of the known positions, each multiplied by its y in the camera image

    public int Count { get; private set; }

    public void Add(in CornerPair pair)
    {
        var position = new Vector3(pair.Known.Position / Unit, 1);
        var x = position * position.X;
        var y = position * position.Y;
        known += new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, position.X, position.Y, 1, 0, 0, 0, 0, 0);
        seenX += position * pair.Seen.Position.X;
        seenY += position * pair.Seen.Position.Y;
        Count++;
    }

    /// <summary>Returns the pose, or null if all corners lie on a line.</summary>
    public readonly Matrix3x2? Solve()
    {
        if (!Matrix4x4.Invert(known with { M44 = 1 }, out var inverse)) return null;
        var x = Vector3.TransformNormal(seenX, inverse);
        var y = Vector3.TransformNormal(seenY, inverse);
        return new Matrix3x2(x.X / Unit, y.X / Unit, x.Y / Unit, y.Y / Unit, x.Z, y.Z);
    }
}
