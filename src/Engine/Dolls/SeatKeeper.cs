using System.Numerics;
using Engine.Animation;

namespace Engine.Dolls;

/// <summary>
/// Keeps a doll in the seat that it takes everywhere. It sits there where other dolls stand or hang, and leaves it only for a few poses.
/// </summary>
internal sealed class SeatKeeper(Doll doll, Seat seat)
{
    private const float RemainingShare = 0.7f; // share of the remaining way that is left after a frame
    private const float TiltOfSeat = 0.6f; // relative to the tilt that the trunk would have

    private static readonly string[] Pictures = ["seat_back", "seat_front"];

    private readonly Pose sitting = doll.FindPose(seat.Pose);
    private readonly Pose[] posesOutside = [.. seat.PosesOutside.Select(doll.FindPose)];
    private readonly DollPart trunk = doll.Parts[1]; // to which all other limbs are attached
    private bool wantsToLeave; // whether a clip wants a pose for which the doll leaves the seat
    private float? outsideShare; // 0 in the seat, 1 outside it

    /// <summary>Registers a pose that a clip wants.</summary>
    public void RecordPose(Pose pose) => wantsToLeave |= pose != Pose.None && Array.IndexOf(posesOutside, pose) >= 0;

    /// <summary>Changes the posture that clips have given the doll so that it fits into the seat.</summary>
    public void AdjustLimbs(float seconds)
    {
        var isOutside = wantsToLeave;
        wantsToLeave = false;
        var goal = isOutside ? 1f : 0;
        outsideShare = goal + ((outsideShare ?? goal) - goal) * MathF.Pow(RemainingShare, seconds * Objects.Time.FrameRate);
        foreach (var (limb, channel, value) in sitting.Moves)
        {
            var part = doll.Parts[limb];
            if (part == trunk && channel == Channel.Move)
                trunk.Values.Add(Channel.Move, (value + new Vector2(0, seat.Rise)) * (1 - outsideShare.Value));
            else if (part.Foot is { } foot && !isOutside) SitStill(part, foot, value);
        }
        foreach (var picture in Pictures) doll.Find(picture)!.Values[Channel.Alpha] = new Vector2(1 - goal);
        if (isOutside) return;
        foreach (var (limb, version) in sitting.Versions) doll.Parts[limb].Version = version;
        // The whole seat tilts instead of the trunk.
        doll.Parts[0].Values[Channel.Trail] = trunk.Values[Channel.Trail] * TiltOfSeat;
        trunk.Values[Channel.Trail] = default;
    }

    private static void SitStill(DollPart leg, DollPart foot, Vector2 turn)
    {
        leg.Values = foot.Values = ChannelValues.Neutral;
        leg.Values[Channel.Turn] = turn;
    }
}
