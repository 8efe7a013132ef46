using System.Numerics;

namespace Engine.Animation;

/// <summary>The seat of a doll who takes it everywhere: she sits in it where others stand or hang, and leaves it only to sit elsewhere or to lie.</summary>
/// <param name="rise">How far it lifts her feet off the floor.</param>
internal sealed class OwnSeat(Doll doll, float rise)
{
    private const float StillThere = 0.7f; // of the way that is left, a frame later
    private const float TiltOfSeat = 0.6f;

    private static readonly string[] Pictures = ["seat_back", "seat_front"];

    private readonly Pose sitting = doll.FindPose("sit");
    private float? isOut;

    /// <summary>Changes what clips make of her body so that it fits into the seat.</summary>
    /// <param name="sitsElsewhere">Or lies somewhere.</param>
    public void Keep(bool sitsElsewhere, float seconds)
    {
        var goal = sitsElsewhere ? 1f : 0;
        isOut = goal + ((isOut ?? goal) - goal) * MathF.Pow(StillThere, seconds * Objects.Time.FrameRate);
        var neck = doll.Find("neck")!;
        foreach (var (limb, channel, value) in sitting.Moves)
        {
            var part = doll.Parts[limb];
            if (part == neck && channel == Channel.Move) neck.Posture.Add(Channel.Move, (value + new Vector2(0, rise)) * (1 - isOut.Value));
            else if (part.Foot is { } foot && !sitsElsewhere) SitStill(part, foot, value);
        }
        foreach (var picture in Pictures) doll.Find(picture)!.Posture[Channel.Alpha] = new Vector2(1 - goal);
        if (sitsElsewhere) return;
        foreach (var (limb, version) in sitting.Versions) doll.Parts[limb].Version = version;
        // The whole seat tilts in place of her neck.
        doll.Parts[0].Posture[Channel.Trail] = neck.Posture[Channel.Trail] * TiltOfSeat;
        neck.Posture[Channel.Trail] = default;
    }

    private static void SitStill(DollPart leg, DollPart foot, Vector2 turn)
    {
        leg.Posture = foot.Posture = Posture.AtRest;
        leg.Posture[Channel.Turn] = turn;
    }
}
