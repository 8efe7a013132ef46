namespace Engine.Dolls;

/// <summary>A body with its wardrobe, and how it holds itself.</summary>
/// <param name="limbs">Each after the one that it hangs on; the first is the object Main.</param>
internal sealed class Body(IReadOnlyList<Limb> limbs)
{
    private readonly Dictionary<string, int> places = Enumerable.Range(0, limbs.Count).ToDictionary(i => limbs[i].Name);

    public IReadOnlyList<Limb> Limbs => limbs;

    /// <summary>What is always worn, such as the skin.</summary>
    public IReadOnlyDictionary<string, string?> Wear { get; set; } = new Dictionary<string, string?>();

    public IReadOnlyDictionary<string, IReadOnlyDictionary<string, string?>> Outfits { get; set; } = new Dictionary<string, IReadOnlyDictionary<string, string?>>();

    public IReadOnlyDictionary<string, Pose> Poses { get; set; } = new Dictionary<string, Pose>();

    /// <summary>The place of a limb, or -1.</summary>
    public int IndexOf(string limb) => places.GetValueOrDefault(limb, -1);

    /// <summary>The places of all limbs that a word stands for: sleeve for both sleeves.</summary>
    public IEnumerable<int> Sides(string word)
    {
        if (places.TryGetValue(word, out var one)) return [one];
        return new[] { IndexOf($"{word}_left"), IndexOf($"{word}_right") }.Where(place => place >= 0);
    }

    /// <summary>What each limb shows for these words, the last of which count most.</summary>
    public Garment?[] Find(IEnumerable<KeyValuePair<string, string?>> words)
    {
        var worn = new string?[limbs.Count];
        foreach (var (limb, word) in words)
            foreach (var place in Sides(limb)) worn[place] = word;
        var versions = new string?[limbs.Count];
        foreach (var (limb, version) in limbs.SelectMany((limb, place) => limb.Find(worn[place], null)?.Versions ?? []))
            if (IndexOf(limb) is >= 0 and var place) versions[place] = version;
        return [.. limbs.Select((limb, place) => limb.Find(worn[place], versions[place]))];
    }

    /// <summary>The words that poses have a limb show.</summary>
    public IEnumerable<string> WordsOfPoses(int limb) =>
        Poses.Values.SelectMany(static pose => pose.Pictures).Where(picture => picture.Limb == limb).Select(static picture => picture.Word).OfType<string>().Distinct();

    /// <summary>The same body with other limbs, which may be more.</summary>
    public Body With(IReadOnlyList<Limb> others) => new(others) { Wear = Wear, Outfits = Outfits, Poses = Poses };
}
