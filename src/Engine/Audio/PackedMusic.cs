using Concentus;

namespace Engine.Audio;

/// <summary>
/// Music compressed with Opus to an eighth of its size, in packets of equal length that are decoded when they are played.
/// Opus doesn't support 22,050 samples a second, so the music is encoded as if it had 24,000, and played at its true speed.
/// </summary>
internal sealed record PackedMusic : Recording
{
    public const short FormatCode = 0x704F; // the format code in the WAV file
    public const int OpusRate = 24000;
    public const int PacketBytes = 240;
    public const int PacketLength = 480; // samples per channel

    /// <summary>
    /// The number of packets that the decoder needs before its output is correct.
    /// The file begins with as many from the end of the piece, so that the piece loops without a gap.
    /// </summary>
    public const int PreRollPackets = 4;

    private const byte FirstByte = 220; // of every packet: stereo, 20 ms at that rate

    private readonly IOpusDecoder decoder = OpusCodecFactory.CreateDecoder(OpusRate, 2);
    private readonly byte[] packets;
    private readonly int[] decoded = [-1, -1]; // the packets whose samples are in Samples: an even one, then an odd one
    private int nextPacket = -1;

    /// <exception cref="InvalidDataException">Packets are missing or damaged.</exception>
    public PackedMusic(byte[] packets, int length, int rate) : base(new short[2 * 2 * PacketLength], 2, rate)
    {
        this.packets = packets;
        Length = length;
        for (var i = CountPackets(length) - 1; i >= 0; i--)
            if ((i + 1) * PacketBytes > packets.Length || packets[i * PacketBytes] != FirstByte)
                throw new InvalidDataException("The music in this WAV file is damaged.");
        Decode(0); // so that the music begins without delay
    }

    public override int Length { get; }

    /// <summary>Returns the number of packets in the file of a piece.</summary>
    public static int CountPackets(int length) => PreRollPackets + length / PacketLength + 1;

    public override int GetSampleIndex(int index)
    {
        var packet = index / PacketLength;
        if (decoded[packet % 2] != packet) Decode(packet);
        return 2 * (index % (2 * PacketLength));
    }

    private void Decode(int packet)
    {
        var first = packet + PreRollPackets;
        if (packet != nextPacket)
        {
            decoder.ResetState();
            first = packet;
        }
        var target = Samples.AsSpan(packet % 2 * 2 * PacketLength, 2 * PacketLength);
        for (var i = first; i <= packet + PreRollPackets; i++)
            decoder.Decode(packets.AsSpan(i * PacketBytes, PacketBytes), target, PacketLength);
        nextPacket = packet + 1;
        decoded[packet % 2] = packet;
    }
}
