using System.Buffers.Binary;
using System.IO.Hashing;

namespace Game.App.Storing;

/// <summary>Checks the checksums of PNG files, which is ten times faster than decoding the picture.</summary>
internal static class PngChecksums
{
    private const int SignatureLength = 8; // sizes in bytes
    private const int FieldLength = 4;
    private const int ChunkOverhead = 3 * FieldLength; // its length, type and checksum

    /// <summary>Whether the file is complete and undamaged.</summary>
    public static bool AreValid(ReadOnlySpan<byte> png)
    {
        if (png.Length <= SignatureLength) return false;
        var rest = png[SignatureLength..];
        while (rest.Length >= ChunkOverhead)
        {
            var length = BinaryPrimitives.ReadUInt32BigEndian(rest);
            if (length > rest.Length - ChunkOverhead) return false;
            var end = (int)length + 2 * FieldLength;
            if (Crc32.HashToUInt32(rest[FieldLength..end]) != BinaryPrimitives.ReadUInt32BigEndian(rest[end..])) return false;
            rest = rest[(end + FieldLength)..];
        }
        return rest.IsEmpty;
    }
}
