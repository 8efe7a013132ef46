using System.Numerics;
using Engine.Animation;

namespace Engine.Dolls;

/// <summary>
/// Keeps a doll in the seat that it takes everywhere. It sits there where other dolls stand or hang, and leaves it only for a few poses.
/// </summary>
internal sealed class SeatKeeper(Doll doll, Seat seat)
{
    private const float RemainingShare = 0.7f; // share of the remaining way that is left after a frame
    private const float TiltOfSeat = 0.6f;

    private static readonly string[] Pictures = ["seat_back", "seat_front"];

    private readonly Pose sitting = doll.FindPose(seat.Pose);
    private readonly Pose[] posesOutside = [.. seat.LeftFor.Select(doll.FindPose)];
    private readonly DollPart trunk = doll.Parts[1]; // to which all other limbs are attached
    private bool isLeft; // whether a clip wants a pose now for which the doll leaves the seat
    private float? isOut;

    /// <summary>Takes note of a pose that a clip wants.</summary>
    public void RecordPose(Pose pose) => isLeft |= pose != Pose.None && Array.IndexOf(posesOutside, pose) >= 0;

    /// <summary>Changes the posture that clips have given the doll so that it fits into the seat.</summary>
    public void Keep(float seconds)
    {
        var sitsElsewhere = isLeft;
        isLeft = false;
        var goal = sitsElsewhere ? 1f : 0;
        isOut = goal + ((isOut ?? goal) - goal) * MathF.Pow(RemainingShare, seconds * Objects.Time.FrameRate);
        foreach (var (limb, channel, value) in sitting.Moves)
        {
            var part = doll.Parts[limb];
            if (part == trunk && channel == Channel.Move)
                trunk.Posture.Add(Channel.Move, (value + new Vector2(0, seat.Rise)) * (1 - isOut.Value));
            else if (part.Foot is { } foot && !sitsElsewhere) SitStill(part, foot, value);
        }
        foreach (var picture in Pictures) doll.Find(picture)!.Posture[Channel.Alpha] = new Vector2(1 - goal);
        if (sitsElsewhere) return;
        foreach (var (limb, version) in sitting.Versions) doll.Parts[limb].Version = version;
        // The whole seat tilts instead of the trunk.
        doll.Parts[0].Posture[Channel.Trail] = trunk.Posture[Channel.Trail] * TiltOfSeat;
        trunk.Posture[Channel.Trail] = default;
    }

    private static void SitStill(DollPart leg, DollPart foot, Vector2 turn)
    {
        leg.Posture = foot.Posture = Posture.Neutral;
        leg.Posture[Channel.Turn] = turn;
    }
}
