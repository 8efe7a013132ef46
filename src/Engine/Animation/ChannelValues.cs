using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine.Animation;

/// <summary>The values of all channels for one part, compared with the part at rest. Channels with a single number use X.</summary>
[InlineArray(Count)]
internal struct ChannelValues
{
    private const int Count = (int)Channel.Go + 1;

    public static readonly ChannelValues Neutral = CreateNeutral();

    private Vector2 first;

    public Vector2 this[Channel channel]
    {
        readonly get => this[(int)channel];
        set => this[(int)channel] = value;
    }

    /// <summary>Whether a channel is a factor, which is 1 at rest and multiplied. All other channels are 0 at rest and added.</summary>
    private static bool IsFactor(Channel channel) => channel is Channel.Scale or Channel.Alpha or Channel.Keep;

    public static Vector2 NeutralValue(Channel channel) => IsFactor(channel) ? Vector2.One : default;

    /// <summary>Combines a channel's present value with another one.</summary>
    public void Add(Channel channel, Vector2 value)
    {
        if (channel == Channel.About) this[channel] = value;
        else if (IsFactor(channel)) this[channel] *= value;
        else this[channel] += value;
    }

    /// <summary>Moves all channels towards their values at rest.</summary>
    /// <param name="share">The share that is kept: 1 keeps everything, 0 nothing.</param>
    public void Keep(float share)
    {
        for (var channel = Channel.Move; channel <= Channel.Go; channel++)
            this[channel] = Vector2.Lerp(NeutralValue(channel), this[channel], share);
    }

    private static ChannelValues CreateNeutral()
    {
        var posture = new ChannelValues();
        for (var channel = Channel.Move; channel <= Channel.Go; channel++) posture[channel] = NeutralValue(channel);
        return posture;
    }
}
