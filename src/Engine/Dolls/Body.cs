namespace Engine.Dolls;

/// <summary>The limbs, wardrobe and poses that several dolls can share.</summary>
/// <param name="limbs">Each after the one to which it is attached; the first is the object Main.</param>
internal sealed class Body(IReadOnlyList<Limb> limbs)
{
    private readonly Dictionary<string, int> indices = Enumerable.Range(0, limbs.Count).ToDictionary(i => limbs[i].Name);

    public IReadOnlyList<Limb> Limbs => limbs;

    /// <summary>The garments that limbs always wear, such as the skin.</summary>
    public IReadOnlyDictionary<string, string?> Wear { get; set; } = new Dictionary<string, string?>();

    public IReadOnlyDictionary<string, IReadOnlyDictionary<string, string?>> Outfits { get; set; } =
        new Dictionary<string, IReadOnlyDictionary<string, string?>>();

    public IReadOnlyDictionary<string, Pose> Poses { get; set; } = new Dictionary<string, Pose>();

    /// <summary>Returns the index of a limb, or -1 if there is none of this name.</summary>
    public int IndexOf(string limb) => indices.GetValueOrDefault(limb, -1);

    /// <summary>Returns the indices of all limbs that a name stands for: "sleeve" for both sleeves.</summary>
    public IEnumerable<int> FindLimbs(string name)
    {
        if (indices.TryGetValue(name, out var limb)) return [limb];
        return new[] { IndexOf($"{name}_left"), IndexOf($"{name}_right") }.Where(index => index >= 0);
    }

    /// <summary>Whether any limb has a picture of this garment.</summary>
    public bool HasPicture(string garment) => limbs.Any(limb => limb.Garments.ContainsKey(garment));

    /// <summary>Returns the garment of each limb. If several garments are named for a limb, the last one counts.</summary>
    public Garment?[] FindGarments(IEnumerable<KeyValuePair<string, string?>> garments)
    {
        var worn = new string?[limbs.Count];
        foreach (var (limb, garment) in garments)
            foreach (var index in FindLimbs(limb)) worn[index] = garment;
        var versions = new string?[limbs.Count];
        foreach (var (limb, version) in limbs.SelectMany((limb, index) => limb.Find(worn[index], null)?.Versions ?? []))
            if (IndexOf(limb) is >= 0 and var index) versions[index] = version;
        return [.. limbs.Select((limb, index) => limb.Find(worn[index], versions[index]))];
    }

    /// <summary>Returns the names of the garments that poses show on a limb.</summary>
    public IEnumerable<string> FindGarmentsInPoses(int limb) =>
        Poses.Values.SelectMany(static pose => pose.Pictures).Where(picture => picture.Limb == limb)
        .Select(static picture => picture.Garment).OfType<string>().Distinct();

    /// <summary>Returns the same body with other limbs, of which there may be more.</summary>
    public Body With(IReadOnlyList<Limb> others) => new(others) { Wear = Wear, Outfits = Outfits, Poses = Poses };
}
