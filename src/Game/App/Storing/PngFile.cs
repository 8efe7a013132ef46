using System.Buffers.Binary;

namespace Game.App.Storing;

/// <summary>Tells whether a file is a PNG, without reading the picture.</summary>
internal static class PngFile
{
    private const int NumberSize = 4;
    private const uint Polynomial = 0xEDB88320;

    private static ReadOnlySpan<byte> Start => [0x89, (byte)'P', (byte)'N', (byte)'G', (byte)'\r', (byte)'\n', 0x1A, (byte)'\n'];

    private static ReadOnlySpan<byte> End => [(byte)'I', (byte)'E', (byte)'N', (byte)'D', 0xAE, 0x42, 0x60, 0x82];

    /// <summary>Nothing is cut off. That is known at once.</summary>
    public static bool HasBothEnds(ReadOnlySpan<byte> file) => file.StartsWith(Start) && file.EndsWith(End);

    /// <summary>Not a byte is wrong. A picture with a damaged middle can be read all the same, but is white from there on.</summary>
    public static bool IsWhole(ReadOnlySpan<byte> file)
    {
        if (!HasBothEnds(file)) return false;
        for (var rest = file[Start.Length..]; rest.Length > 0;)
        {
            // Each piece has the length of its content before it. Its sum, which counts the four letters of its name too, stands behind.
            if (!BinaryPrimitives.TryReadUInt32BigEndian(rest, out var length) || length > rest.Length - (3 * NumberSize)) return false;
            var end = (2 * NumberSize) + (int)length;
            if (BinaryPrimitives.ReadUInt32BigEndian(rest[end..]) != SumUp(rest[NumberSize..end])) return false;
            rest = rest[(end + NumberSize)..];
        }
        return true;
    }

    private static uint SumUp(ReadOnlySpan<byte> piece)
    {
        var sum = uint.MaxValue;
        foreach (var value in piece)
        {
            sum ^= value;
            for (var bit = 0; bit < 8; bit++) sum = (sum >> 1) ^ ((sum & 1) * Polynomial);
        }
        return ~sum;
    }
}
