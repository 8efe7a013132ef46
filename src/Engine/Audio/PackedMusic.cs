using Concentus;

namespace Engine.Audio;

/// <summary>
/// Music in packets, as Opus makes them: an eighth of its size, all equally long, each unpacked when it is heard. Opus takes the 22,050 samples
/// of a second for 24,000, the nearest that it knows; they are played at their true speed.
/// </summary>
internal sealed record PackedMusic : Recording
{
    public const short Kind = 0x704F; // what its WAV file calls it
    public const int OpusRate = 24000;
    public const int PacketBytes = 240;
    public const int PacketLength = 480;

    /// <summary>Only after so many packets does an unpacker sound right. The file begins with as many from the end of the piece, which then starts over without a seam.</summary>
    public const int RunUp = 4;

    private const byte FirstByte = 220; // of every packet: two channels, 20 ms at that rate

    private readonly IOpusDecoder unpacker = OpusCodecFactory.CreateDecoder(OpusRate, 2);
    private readonly byte[] packets;
    private readonly int[] held = [-1, -1]; // the packets whose samples are there: an even one, then an odd one
    private int next = -1;

    /// <exception cref="InvalidDataException">Packets are missing or damaged.</exception>
    public PackedMusic(byte[] packets, int length, int rate) : base(new short[2 * 2 * PacketLength], 2, rate)
    {
        (this.packets, Length) = (packets, length);
        for (var i = CountPackets(length) - 1; i >= 0; i--)
            if ((i + 1) * PacketBytes > packets.Length || packets[i * PacketBytes] != FirstByte) throw new InvalidDataException("The music in this WAV file is damaged.");
        Unpack(0); // so that it's heard at once
    }

    public override int Length { get; }

    /// <summary>How many packets the file of a piece has.</summary>
    public static int CountPackets(int length) => RunUp + length / PacketLength + 1;

    public override int Find(int moment)
    {
        var packet = moment / PacketLength;
        if (held[packet % 2] != packet) Unpack(packet);
        return 2 * (moment % (2 * PacketLength));
    }

    private void Unpack(int packet)
    {
        var first = packet + RunUp;
        if (packet != next)
        {
            unpacker.ResetState();
            first = packet;
        }
        var target = Samples.AsSpan(packet % 2 * 2 * PacketLength, 2 * PacketLength);
        for (var i = first; i <= packet + RunUp; i++) unpacker.Decode(packets.AsSpan(i * PacketBytes, PacketBytes), target, PacketLength);
        (held[packet % 2], next) = (packet, packet + 1);
    }
}
