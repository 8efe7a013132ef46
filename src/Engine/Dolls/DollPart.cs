using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Dolls;

/// <summary>A limb of a doll. It shows what the doll wears or what clips put on it, and a foot can stay on the floor.</summary>
internal sealed class DollPart : AnimatedPart
{
    private readonly DollPart? parent;
    private readonly Sprite? sprite;
    private (string? Garment, string? Version, DollPart? Source)? dressed; // what the limb shows now
    private float tilt; // degrees by which a held object is tilted
    private Vector2 restPositionInMain; // of a foot

    public DollPart(SceneObject thing, DollPart? parent, Limb limb) : base(thing, parent)
    {
        this.parent = parent;
        Limb = limb;
        if (limb.Garments.Count > 0) sprite = thing.Get<Sprite>() ?? thing.Add<Sprite>();
        else if (parent is not null && thing.Get<SortingGroup>() is null) thing.Add<SortingGroup>(held => held.Order = limb.Order);
    }

    public Limb Limb { get; }

    /// <summary>The limbs whose grip this one is attached to, instead of a joint.</summary>
    public DollPart[] Holders { get; set; } = [];

    /// <summary>The foot of a leg; null for all other limbs.</summary>
    public DollPart? Foot { get; private set; }

    /// <summary>The name of the garment that the limb wears.</summary>
    public string? WornGarment { get; set; }

    /// <summary>The garment that is shown now.</summary>
    public Garment? Garment { get; private set; }

    /// <summary>The version of its picture that clips want.</summary>
    public string? Version { get; set; }

    /// <summary>The version that another limb's garment needs. It takes precedence over <see cref="Version"/>.</summary>
    public string? RequiredVersion { get; set; }

    /// <summary>The limb whose pictures are shown instead of its own.</summary>
    public DollPart? PictureSource { get; set; }

    /// <summary>The name of the garment that is due: the one that clips want, or else the one that the limb wears.</summary>
    public string? GarmentName => ClipGarment ?? WornGarment;

    protected override float Tilt => tilt;

    private string? ClipGarment { get; set; }

    private DollPart Main => parent?.Main ?? this;

    /// <summary>Removes everything that clips have put on the limb.</summary>
    public void RemoveClipGarment()
    {
        ClipGarment = null;
        Version = null;
        PictureSource = null;
    }

    /// <summary>Lets a clip show another garment; null keeps the present one.</summary>
    public void Show(string? garment)
    {
        PictureSource = null;
        ClipGarment = garment ?? ClipGarment;
    }

    public void ShowVersion(string version)
    {
        PictureSource = null;
        Version = version;
    }

    /// <summary>
    /// Has the pictures prepared that clips may want to show on the limb as it is dressed now: its own garment and some others,
    /// in all versions.
    /// </summary>
    public void PreparePictures(IEnumerable<string> garments)
    {
        if (sprite is null) return;
        string[] expected = [.. garments, WornGarment ?? ""];
        bool IsExpected(string garment) =>
            Limb.CanShowAnyGarment || expected.Any(other => garment == other || garment.StartsWith($"{other}_", StringComparison.Ordinal));
        sprite.PreparedPictures = [.. Limb.Garments.Where(entry => IsExpected(entry.Key))
            .Select(static entry => entry.Value?.Picture).OfType<Picture>()];
    }

    /// <summary>Changes to the picture that is due. Returns false if it is shown already.</summary>
    public bool UpdatePicture()
    {
        var version = RequiredVersion ?? Version;
        if (dressed == (GarmentName, version, PictureSource)) return false;
        dressed = (GarmentName, version, PictureSource);
        Garment = (PictureSource ?? this).Limb.Find(GarmentName, version);
        if (sprite is null) return true;
        sprite.Picture = Garment?.Picture;
        sprite.Pivot = Garment?.Pivot;
        sprite.Order = Garment?.Order ?? Limb.Order;
        return true;
    }

    public void UpdateColor(Doll doll) => sprite?.Tint = (Garment?.Tint ?? Limb.Tint) is { } tint ? doll.GetColor(tint) : Color.White;

    /// <summary>Moves to the joint in the parent's picture, or to the grip of the limb that holds this one.</summary>
    public void Attach()
    {
        if (Holders.Length > 0) AttachToGrip(Array.Find(Holders, static limb => limb.Garment?.Grip is not null) ?? Holders[^1]);
        else if (parent is not null)
        {
            var joint = Limb.Joint;
            if (parent.Garment?.Joints.TryGetValue(Limb.Name, out var specialJoint) == true) joint = specialJoint;
            AttachAt(joint, parent.Garment);
        }
    }

    /// <summary>Moves a little with its parent when that looks to the side.</summary>
    public void FollowLook()
    {
        if (Limb.LookShare != 0 && parent!.Values[Channel.Look] is var look && look != default)
            Values.Add(Channel.Move, look * Limb.LookShare);
    }

    /// <summary>Stores where this foot stands at rest, so that its leg can reach for that place.</summary>
    public void ConnectToLeg(DollPart leg)
    {
        leg.Foot = this;
        restPositionInMain = default;
        for (var part = this; part.parent is { } above; part = above) restPositionInMain += part.LocalRestPosition;
    }

    protected override void ApplyMotion(Vector2 move, float turn, Vector2 scale)
    {
        if (Foot is not null && Foot.Values[Channel.Plant].X > 0) (turn, scale.Y) = Reach(Foot, LocalRestPosition + move, turn, scale);
        if (Values[Channel.Plant].X is > 0 and var planted) KeepLevel(move, turn, scale, planted);
        else base.ApplyMotion(move, turn, scale);
    }

    private void AttachToGrip(DollPart holder)
    {
        var garment = holder.Garment;
        AttachAt(garment?.Grip ?? holder.Limb.Grip + (garment?.Pivot ?? default), garment);
        tilt = garment?.Tilt ?? 0;
    }

    private void AttachAt(Vector2 point, Garment? garment)
    {
        var joint = (point - (garment?.Pivot ?? default)) * new Vector2(1, -1) / Picture.UnitsPerWorldUnit;
        Object.LocalPosition = new Vector3(joint, Object.LocalPosition.Z);
    }

    /// <summary>Turns and stretches a leg until its foot is where it stood.</summary>
    private (float Turn, float Height) Reach(DollPart foot, Vector2 hip, float turn, Vector2 scale)
    {
        var joint = foot.LocalRestPosition;
        var movedFoot = hip + Vector2.Transform(joint, Transforms.Matrix(default, turn, new Vector3(scale, 1)));
        var plantedFoot = FromParent(Vector2.Transform(foot.restPositionInMain + foot.Values[Channel.Move], Main.Object.ToWorld));
        var leg = Vector2.Lerp(movedFoot, plantedFoot, foot.Values[Channel.Plant].X) - hip;
        return ((MathF.Atan2(leg.Y, leg.X) - MathF.Atan2(joint.Y, joint.X)) * (180 / MathF.PI), leg.Length() / joint.Length());
    }

    /// <summary>Keeps a foot on the floor level with Main, whatever its leg does.</summary>
    private void KeepLevel(Vector2 move, float turn, Vector2 scale, float planted)
    {
        var remainingAngle = (ParentAngle + turn - Main.TotalAngle) * (1 - planted);
        TotalAngle = Main.TotalAngle + remainingAngle;
        var motion = Transforms.Matrix(default, remainingAngle, new Vector3(scale, 1)) * Main.Object.ToWorld * parent!.Object.FromWorld;
        motion.Translation = move - Values[Channel.Move] * planted;
        Object.Motion = motion;
    }
}
