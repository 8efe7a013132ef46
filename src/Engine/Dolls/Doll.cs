using Engine.Animation;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Dolls;

/// <summary>
/// A paper doll. Its limbs are objects below the child Main, each attached to another limb. They wear what the doll is given,
/// and its animator moves them.
/// </summary>
public sealed class Doll : Component
{
    [Setup] private string figure = "";
    [Setup] private string? outfit;
    [Setup] private SortedDictionary<int, Dictionary<string, string?>> layers = []; // sets of clothes, the lowest layer first
    [Setup] private Dictionary<string, string?> garments = []; // single garments, by limb
    [Setup] private Dictionary<string, Color> colors = []; // colours that replace those of the figure, by tint

    private readonly List<DollPart> parts = [];
    private Figure? definition;
    private SeatKeeper? seat;

    /// <summary>The name of the figure in the rig.</summary>
    public string Figure => figure;

    /// <summary>The limbs, in the order of the body; the first is Main.</summary>
    internal IReadOnlyList<DollPart> Parts => parts;

    private Figure Definition => definition ??= Rig.Current.Find(figure);

    private Body Body => Definition.Body;

    /// <summary>Creates a doll on an object: this component, and an object for each limb below Main, such as Main/neck/head/face.</summary>
    /// <param name="figure">The name of a figure in the rig.</param>
    public static Doll CreateOn(SceneObject on, string figure)
    {
        var doll = on.Add<Doll>(doll => doll.figure = figure);
        doll.Definition.FindPictures();
        doll.CreateLimbs();
        return doll;
    }

    /// <summary>Returns the present colour of a tint.</summary>
    /// <param name="tint">A tint of the rig, such as skin.</param>
    public Color GetColor(string tint) => colors.TryGetValue(tint, out var color) ? color : Definition.GetColor(tint);

    /// <summary>Changes the colour of everything that has a tint.</summary>
    public void Dye(string tint, Color color)
    {
        colors[tint] = color;
        ApplyColors();
    }

    /// <summary>Puts on an outfit, which dresses several limbs at once, and takes off all single garments.</summary>
    public void WearOutfit(string name)
    {
        if (!Body.Outfits.ContainsKey(name)) throw new ArgumentException($"{figure} has no outfit \"{name}\"", nameof(name));
        outfit = name;
        garments.Clear();
        UpdateClothes();
    }

    /// <summary>Puts a garment of the wardrobe on a limb, or on both limbs of a pair; null takes it off.</summary>
    /// <param name="limb">The name of a limb, such as torso, or sleeve for both sleeves.</param>
    public void Wear(string limb, string? garment)
    {
        garments[limb] = garment;
        UpdateClothes();
    }

    /// <summary>
    /// Puts on a set of clothes in place of all clothes in the same layer; null empties the layer.
    /// If several layers dress a limb, the highest one is seen, whichever was put on first.
    /// </summary>
    public void Dress(int layer, IReadOnlyDictionary<string, string?>? clothes)
    {
        var worn = layers.GetValueOrDefault(layer);
        if (clothes is null ? worn is null : worn?.Count == clothes.Count && !worn.Except(clothes).Any()) return;
        if (clothes is null) layers.Remove(layer);
        else layers[layer] = new Dictionary<string, string?>(clothes);
        UpdateClothes();
    }

    /// <summary>Returns the garment that a limb wears, whatever a clip shows at the moment.</summary>
    public string? GetWornGarment(string limb) => Find(limb)?.WornGarment;

    /// <summary>Returns the garment that a limb shows at the moment: the one that a clip wants, or else the one that it wears.</summary>
    public string? GetShownGarment(string limb) => Find(limb)?.GarmentName;

    protected override void OnCreated()
    {
        CreateLimbs();
        // The group keeps other objects from being drawn between the limbs.
        if (Get<SortingGroup>() is null) Object.Add<SortingGroup>();
    }

    /// <summary>Finds the limbs below Main, and creates those that are missing.</summary>
    internal void CreateLimbs()
    {
        if (parts.Count > 0) return;
        foreach (var limb in Body.Limbs)
        {
            var parent = limb.Parent < 0 ? null : parts[limb.Parent];
            var above = parent?.Object ?? Object;
            parts.Add(new DollPart(above.Child(limb.Name) ?? new SceneObject(limb.Name, above), parent, limb));
        }
        foreach (var part in parts) part.Holders = [.. part.Limb.Holders.Select(Find).OfType<DollPart>()];
        UpdateClothes();
        foreach (var foot in parts.Where(static part => part.Limb.IsFoot)) foot.ConnectToLeg(parts[foot.Limb.Parent]);
        if (Definition.Seat is { } figureSeat) seat = new SeatKeeper(this, figureSeat);
    }

    internal Pose FindPose(string? name) => name is not null && Body.Poses.TryGetValue(name, out var pose) ? pose : Pose.None;

    internal DollPart? Find(string limb) => Body.IndexOf(limb) is >= 0 and var index ? parts[index] : null;

    /// <summary>Removes everything that clips have put on.</summary>
    internal void RemoveClipGarments()
    {
        foreach (var part in parts) part.RemoveClipGarment();
    }

    /// <summary>Applies the pose and the pictures that one controller wants. Later controllers take precedence.</summary>
    internal void Show(Pose pose, WearTrack[] wear, float time)
    {
        seat?.RecordPose(pose);
        foreach (var (limb, garment) in pose.Pictures) parts[limb].Show(garment);
        foreach (var track in wear)
            if (track.FindKey(time) is { } key && Find(track.Limb) is { } part) part.Show(key.Garment);
        foreach (var (limb, version) in pose.Versions) parts[limb].ShowVersion(version);
        foreach (var (limb, other) in pose.PictureSources) parts[limb].PictureSource = parts[other];
    }

    /// <summary>Adjusts the limbs to one another after all controllers have been applied.</summary>
    internal void FinishPose(float seconds)
    {
        seat?.AdjustLimbs(seconds);
        foreach (var part in parts) part.FollowLook();
        UpdatePictures();
    }

    private void UpdateClothes()
    {
        foreach (var part in parts) part.WornGarment = null;
        PutOn(Body.Wear);
        // The figure's own outfit disappears completely as soon as other clothes replace it.
        if (outfit is null && !layers.Values.Any(IsOutfit)) PutOn(Body.Outfits.GetValueOrDefault(Definition.Outfit));
        PutOn(Definition.Wear);
        if (outfit is not null) PutOn(Body.Outfits.GetValueOrDefault(outfit));
        foreach (var layer in layers.Values) PutOn(layer);
        PutOn(garments);
        for (var i = 0; i < parts.Count; i++) parts[i].PreparePictures(Body.FindGarmentsInPoses(i));
        UpdatePictures();
    }

    private bool IsOutfit(IReadOnlyDictionary<string, string?> clothes) =>
        clothes.Keys.SelectMany(Body.FindLimbs).Any(index => Body.Limbs[index].CarriesOutfit);

    private void PutOn(IReadOnlyDictionary<string, string?>? clothes)
    {
        foreach (var (limb, garment) in clothes ?? new Dictionary<string, string?>())
            foreach (var index in Body.FindLimbs(limb)) parts[index].WornGarment = garment;
    }

    /// <summary>Shows the pictures that are wanted now, and moves each limb to the joint in its parent's picture.</summary>
    private void UpdatePictures()
    {
        var hasChanged = false;
        foreach (var part in parts) hasChanged |= part.UpdatePicture();
        if (!hasChanged) return;
        SelectVersions();
        foreach (var part in parts) part.Attach();
        ApplyColors();
    }

    /// <summary>Selects the versions that the garments of some limbs need on others, such as hair that fits under a hat.</summary>
    private void SelectVersions()
    {
        foreach (var part in parts) part.RequiredVersion = null;
        foreach (var part in parts)
            foreach (var (limb, version) in part.Garment?.Versions ?? [])
                Find(limb)?.RequiredVersion = version;
        foreach (var part in parts) part.UpdatePicture();
    }

    private void ApplyColors()
    {
        foreach (var part in parts) part.UpdateColor(this);
    }
}
