using System.Buffers.Binary;
using System.IO.Hashing;

namespace Game.App.Storing;

/// <summary>Each part of a PNG ends with a sum of what is in it. To look at them is ten times quicker than to read the picture.</summary>
internal static class PngSums
{
    private const int Signature = 8; // bytes, as all below
    private const int Field = 4;
    private const int AroundContent = 3 * Field; // its length, its kind, and the sum of kind and content

    /// <summary>Whether all is there, and as it was written.</summary>
    public static bool AreRight(ReadOnlySpan<byte> png)
    {
        if (png.Length <= Signature) return false;
        var rest = png[Signature..];
        while (rest.Length >= AroundContent)
        {
            var length = BinaryPrimitives.ReadUInt32BigEndian(rest);
            if (length > rest.Length - AroundContent) return false;
            var end = (int)length + 2 * Field;
            if (Crc32.HashToUInt32(rest[Field..end]) != BinaryPrimitives.ReadUInt32BigEndian(rest[end..])) return false;
            rest = rest[(end + Field)..];
        }
        return rest.IsEmpty;
    }
}
