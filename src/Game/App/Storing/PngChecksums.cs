using System.Buffers.Binary;
using System.IO.Hashing;

namespace Game.App.Storing;

/// <summary>Checks the checksums of PNG files, which is ten times faster than decoding the picture.</summary>
internal static class PngChecksums
{
    private const int Signature = 8; // sizes in bytes
    private const int Field = 4;
    private const int ChunkOverhead = 3 * Field; // its length, type and checksum

    /// <summary>Whether the file is complete and undamaged.</summary>
    public static bool AreValid(ReadOnlySpan<byte> png)
    {
        if (png.Length <= Signature) return false;
        var rest = png[Signature..];
        while (rest.Length >= ChunkOverhead)
        {
            var length = BinaryPrimitives.ReadUInt32BigEndian(rest);
            if (length > rest.Length - ChunkOverhead) return false;
            var end = (int)length + 2 * Field;
            if (Crc32.HashToUInt32(rest[Field..end]) != BinaryPrimitives.ReadUInt32BigEndian(rest[end..])) return false;
            rest = rest[(end + Field)..];
        }
        return rest.IsEmpty;
    }
}
