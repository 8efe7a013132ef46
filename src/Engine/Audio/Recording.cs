using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Engine.Audio;

/// <summary>The samples of a WAV file with 16 bits and one or two channels.</summary>
/// <param name="Samples">The samples; those of two channels alternate.</param>
/// <param name="Rate">The number of samples per second and channel.</param>
internal record Recording(short[] Samples, int Channels, int Rate)
{
    private const int MaxHeaderLength = 4096;

    /// <summary>The number of samples per channel.</summary>
    public virtual int Length => Samples.Length / Channels;

    public static Recording Read(string file)
    {
        var bytes = File.ReadAllBytes(file);
        var (isPacked, channels, rate, start, length) = ReadHeader(bytes, bytes.Length);
        if (isPacked) return new PackedMusic(bytes[start..], length, rate);
        return new Recording(MemoryMarshal.Cast<byte, short>(bytes.AsSpan(start, 2 * channels * length)).ToArray(), channels, rate);
    }

    /// <summary>Returns the duration in seconds without reading the whole file.</summary>
    public static float ReadDuration(string file)
    {
        using var stream = File.OpenRead(file);
        return ReadDuration(stream);
    }

    /// <exception cref="InvalidDataException">The file can't be played.</exception>
    public static float ReadDuration(Stream file)
    {
        var start = new byte[Math.Min(MaxHeaderLength, file.Length)];
        file.ReadExactly(start);
        var (_, _, rate, _, length) = ReadHeader(start, file.Length);
        return (float)length / rate;
    }

    /// <summary>
    /// Returns where the samples of a moment begin in <see cref="Samples"/>, one for each channel. Packed music decodes them if needed.
    /// </summary>
    /// <param name="index">The number of the moment, from 0 to <see cref="Length"/> - 1.</param>
    public virtual int GetSampleIndex(int index) => index * Channels;

    private static (bool IsPacked, int Channels, int Rate, int Start, int Length) ReadHeader(ReadOnlySpan<byte> file, long fileSize)
    {
        if (file.Length < 12 || !file[..4].SequenceEqual("RIFF"u8) || !file[8..12].SequenceEqual("WAVE"u8))
            throw new InvalidDataException("This is no WAV file.");
        var isPacked = false;
        var channels = 0;
        var rate = 0;
        var packedLength = 0;
        for (var at = 12; at + 8 <= file.Length;)
        {
            var name = file.Slice(at, 4);
            var size = BinaryPrimitives.ReadInt32LittleEndian(file[(at + 4)..]);
            at += 8;
            if (size < 0) break;
            if (name.SequenceEqual("data"u8) && channels > 0)
                return (isPacked, channels, rate, at, isPacked ? packedLength : (int)Math.Min(size, fileSize - at) / (2 * channels));
            if (name.SequenceEqual("fmt "u8) && at + 16 <= file.Length) (isPacked, channels, rate) = ReadFormat(file[at..]);
            if (name.SequenceEqual("fact"u8) && at + 4 <= file.Length)
                packedLength = Math.Max(0, BinaryPrimitives.ReadInt32LittleEndian(file[at..]));
            at = (int)Math.Min(int.MaxValue - 8, at + (long)size + (size & 1));
        }
        throw new InvalidDataException("The WAV file is damaged: it has no samples.");
    }

    private static (bool IsPacked, int Channels, int Rate) ReadFormat(ReadOnlySpan<byte> format)
    {
        var formatCode = BinaryPrimitives.ReadInt16LittleEndian(format);
        var channels = BinaryPrimitives.ReadInt16LittleEndian(format[2..]);
        var rate = BinaryPrimitives.ReadInt32LittleEndian(format[4..]);
        var bits = BinaryPrimitives.ReadInt16LittleEndian(format[14..]);
        var isPacked = formatCode == PackedMusic.FormatCode && channels == 2;
        if (!(isPacked || (formatCode == 1 && bits == 16 && channels is 1 or 2)) || rate is < 8000 or > 192_000)
            throw new InvalidDataException("Only WAV files with 16 bits and one or two channels can be played.");
        return (isPacked, channels, rate);
    }
}
