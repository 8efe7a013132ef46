using System.Text;

namespace Workshop.Sound;

/// <summary>Writes a recording as a WAV file with 16 bits a sample.</summary>
public static class WaveFile
{
    private const int SampleBytes = 2;

    public static void Write(Recording recording, Stream target)
    {
        var frameBytes = recording.Channels.Length * SampleBytes;
        var bytes = recording.Length * frameBytes;
        using var writer = new BinaryWriter(target, Encoding.ASCII, leaveOpen: true);
        writer.Write("RIFF"u8);
        writer.Write(36 + bytes);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)recording.Channels.Length);
        writer.Write(recording.FileRate);
        writer.Write(recording.FileRate * frameBytes);
        writer.Write((short)frameBytes);
        writer.Write((short)(8 * SampleBytes));
        writer.Write("data"u8);
        writer.Write(bytes);
        for (var i = 0; i < recording.Length; i++)
        {
            foreach (var samples in recording.Channels) writer.Write((short)Math.Round(samples[i] * short.MaxValue));
        }
    }
}
