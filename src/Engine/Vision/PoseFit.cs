using System.Numerics;

namespace Engine.Vision;

/// <summary>Finds the pose of a picture that fits several pairs of corners best: the one with the least squares of what is left between them.</summary>
internal struct PoseFit
{
    private const float Unit = 100; // dots; keeps the sums in the range in which they are exact

    private Matrix4x4 known; // what the places in the picture have to do with each other
    private Vector3 seenX; // and with those in the view
    private Vector3 seenY;

    public int Count { get; private set; }

    public void Add(in Pair pair)
    {
        var place = new Vector3(pair.Known.Place / Unit, 1);
        var (x, y) = (place * place.X, place * place.Y);
        known += new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, place.X, place.Y, 1, 0, 0, 0, 0, 0);
        seenX += place * pair.Seen.Place.X;
        seenY += place * pair.Seen.Place.Y;
        Count++;
    }

    /// <summary>Nothing, if the corners lie on a line.</summary>
    public readonly Matrix3x2? Solve()
    {
        if (!Matrix4x4.Invert(known with { M44 = 1 }, out var solve)) return null;
        var (x, y) = (Vector3.TransformNormal(seenX, solve), Vector3.TransformNormal(seenY, solve));
        return new Matrix3x2(x.X / Unit, y.X / Unit, x.Y / Unit, y.Y / Unit, x.Z, y.Z);
    }
}
