/*
 * Turns a recording into a RIFF/WAVE stream. Both public methods first convert its samples to
 * interleaved 16-bit integers. One writes them as they are, the other first encodes them into Opus
 * packets of equal size, and both end in the private Write, which puts the header before the body.
 * The target stream stays open, because it belongs to the caller.
 */
using System.Runtime.InteropServices;
using System.Text;
using Concentus;
using Concentus.Enums;
using Engine.Audio;

namespace Workshop.Sound;

/// <summary>Writes a recording as a WAV file.</summary>
public static class WaveFile
{
    private const int SampleBytes = 2;

    /// <summary>Writes samples of 16 bits, which every player supports.</summary>
    public static void Write(Recording recording, Stream target)
    {
        var frameBytes = recording.Channels.Length * SampleBytes;
        Write(
            recording, format: 1, recording.FileRate * frameBytes, frameBytes, 8 * SampleBytes,
            MemoryMarshal.AsBytes<short>(GetSamples(recording)), target);
    }

    /// <summary>Writes compressed music for the game, as <see cref="PackedMusic"/> describes it.</summary>
    public static void Pack(Recording music, Stream target)
    {
        var samples = GetSamples(music);
        var encoder = OpusCodecFactory.CreateEncoder(PackedMusic.OpusRate, 2, OpusApplication.OPUS_APPLICATION_RESTRICTED_LOWDELAY);
        // A constant bit rate gives each packet the same size, so packets need no stored lengths.
        // The bit rate follows from that size: packets of 100 bytes for 480 samples at 48,000 Hz
        // would need 80,000 bits per second.
        encoder.UseVBR = false;
        encoder.Bitrate = 8 * PackedMusic.PacketBytes * PackedMusic.OpusRate / PackedMusic.PacketLength;
        encoder.Complexity = 2;
        var packets = new byte[PackedMusic.CountPackets(music.Length) * PackedMusic.PacketBytes];
        var packet = new short[2 * PackedMusic.PacketLength];
        // The file begins with the end of the piece, because the first packets after a start are decoded with errors.
        // The encoder delays all samples by its look-ahead.
        var nextSample = samples.Length - 2 * (PackedMusic.PreRollPackets * PackedMusic.PacketLength - encoder.Lookahead);
        // With 4 packets of 100 frames and a look-ahead of 20, reading would begin 380 frames
        // before the end. Packet 4 then begins with frame 20, and the delay makes its output begin
        // with frame 0. The piece must be at least that long, or the first index is negative.
        for (var offset = 0; offset < packets.Length; offset += PackedMusic.PacketBytes)
        {
            for (var i = 0; i < packet.Length; i++) packet[i] = samples[nextSample++ % samples.Length];
            encoder.Encode(packet, PackedMusic.PacketLength, packets.AsSpan(offset), PackedMusic.PacketBytes);
        }
        Write(
            music, PackedMusic.FormatCode, music.FileRate * PackedMusic.PacketBytes / PackedMusic.PacketLength, PackedMusic.PacketBytes,
            bits: 0, packets, target);
    }

    /// <summary>Returns samples of 16 bits, with the channels interleaved.</summary>
    private static short[] GetSamples(Recording recording)
    {
        var channels = recording.Channels;
        var samples = new short[channels.Length * recording.Length];
        // Samples must lie between -1 and 1 to fit. In stereo, i = 5 is sample 2 of channel 1.
        for (var i = 0; i < samples.Length; i++)
            samples[i] = (short)Math.Round(channels[i % channels.Length][i / channels.Length] * short.MaxValue);
        return samples;
    }

    private static void Write(
        Recording recording, short format, int bytesPerSecond, int blockBytes, int bits, ReadOnlySpan<byte> body, Stream target)
    {
        using var writer = new BinaryWriter(target, Encoding.ASCII, leaveOpen: true);
        writer.Write("RIFF"u8);
        // The size of all that follows: 4 bytes for "WAVE", 24 for the format, 12 for "fact", 8
        // for the head of "data", and the body.
        writer.Write(48 + body.Length);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write(format);
        writer.Write((short)recording.Channels.Length);
        writer.Write(recording.FileRate);
        writer.Write(bytesPerSecond);
        writer.Write((short)blockBytes);
        writer.Write((short)bits);
        writer.Write("fact"u8);
        writer.Write(4);
        // Frames of the piece itself, without the packets before its start.
        writer.Write(recording.Length);
        writer.Write("data"u8);
        writer.Write(body.Length);
        writer.Write(body);
    }
}
