using System.Numerics;

namespace Engine.Vision;

/// <summary>What the surroundings of a corner look like, as 256 answers to the question which of two dots is brighter.</summary>
internal readonly record struct Code(ulong A, ulong B, ulong C, ulong D)
{
    /// <summary>How many answers differ: about half of them, if the two have nothing in common.</summary>
    public int DistanceTo(in Code other) =>
        BitOperations.PopCount(A ^ other.A) + BitOperations.PopCount(B ^ other.B) + BitOperations.PopCount(C ^ other.C) + BitOperations.PopCount(D ^ other.D);
}
