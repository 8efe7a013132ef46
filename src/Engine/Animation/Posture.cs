using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine.Animation;

/// <summary>All channels of one part: how far clips take it from the way it rests. Channels with a single number use the first.</summary>
[InlineArray(Count)]
internal struct Posture
{
    private const int Count = (int)Channel.Go + 1;

    public static readonly Posture AtRest = MakeAtRest();

    private Vector2 first;

    public Vector2 this[Channel channel]
    {
        readonly get => this[(int)channel];
        set => this[(int)channel] = value;
    }

    /// <summary>Factors rest at 1 and are multiplied; everything else rests at 0 and is added up.</summary>
    private static bool IsFactor(Channel channel) => channel is Channel.Scale or Channel.Alpha or Channel.Keep;

    public static Vector2 Rest(Channel channel) => IsFactor(channel) ? Vector2.One : default;

    /// <summary>Lays one more value over what is there.</summary>
    public void Add(Channel channel, Vector2 value)
    {
        if (channel == Channel.About) this[channel] = value;
        else if (IsFactor(channel)) this[channel] *= value;
        else this[channel] += value;
    }

    /// <summary>Takes everything back towards rest.</summary>
    /// <param name="share">How much of it stays: 1 all, 0 nothing.</param>
    public void Keep(float share)
    {
        for (var channel = Channel.Move; channel <= Channel.Go; channel++)
            this[channel] = Vector2.Lerp(Rest(channel), this[channel], share);
    }

    private static Posture MakeAtRest()
    {
        var posture = new Posture();
        for (var channel = Channel.Move; channel <= Channel.Go; channel++) posture[channel] = Rest(channel);
        return posture;
    }
}
