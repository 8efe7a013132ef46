using System.Numerics;

namespace Engine.Vision;

/// <summary>Describes the surroundings of a corner in 256 bits. Each bit tells which of two pixels is brighter.</summary>
internal readonly record struct CornerDescriptor(ulong A, ulong B, ulong C, ulong D)
{
    /// <summary>Returns the number of bits that differ: about half of them for unrelated corners.</summary>
    public int DistanceTo(in CornerDescriptor other) =>
        BitOperations.PopCount(A ^ other.A) + BitOperations.PopCount(B ^ other.B)
        + BitOperations.PopCount(C ^ other.C) + BitOperations.PopCount(D ^ other.D);
}
