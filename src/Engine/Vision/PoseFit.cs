using System.Numerics;

namespace Engine.Vision;

/// <summary>Computes the pose of a picture that fits several pairs of corners best, by least squares.</summary>
internal struct PoseFit
{
    private const float Unit = 100; // pixels; keeps the sums small enough to be precise

    private Matrix4x4 known; // sums of products of the positions in the known picture
    private Vector3 seenX; // sums of those positions times their x in the view; below, times their y
    private Vector3 seenY;

    public int Count { get; private set; }

    public void Add(in CornerPair pair)
    {
        var place = new Vector3(pair.Known.Position / Unit, 1);
        var (x, y) = (place * place.X, place * place.Y);
        known += new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, place.X, place.Y, 1, 0, 0, 0, 0, 0);
        seenX += place * pair.Seen.Position.X;
        seenY += place * pair.Seen.Position.Y;
        Count++;
    }

    /// <summary>Returns null if all corners lie on a line.</summary>
    public readonly Matrix3x2? Solve()
    {
        if (!Matrix4x4.Invert(known with { M44 = 1 }, out var solve)) return null;
        var (x, y) = (Vector3.TransformNormal(seenX, solve), Vector3.TransformNormal(seenY, solve));
        return new Matrix3x2(x.X / Unit, y.X / Unit, x.Y / Unit, y.Y / Unit, x.Z, y.Z);
    }
}
