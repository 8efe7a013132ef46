using Engine.Animation;

namespace Engine.Dolls;

/// <summary>The skeleton, wardrobe and poses of all paper dolls.</summary>
public sealed class Rig
{
    private readonly IReadOnlyDictionary<string, Figure> figures;
    private readonly HashSet<string> poses;

    internal Rig(IReadOnlyDictionary<string, Figure> figures)
    {
        this.figures = figures;
        poses = [.. figures.Values.SelectMany(figure => figure.Body.Poses.Keys)];
    }

    /// <summary>The one that dolls are made of, from all content folders.</summary>
    public static Rig Current => Clips.Rig;

    /// <summary>The names of all dolls.</summary>
    public IEnumerable<string> Names => figures.Keys;

    /// <summary>Whether there is a doll of this name.</summary>
    public bool Has(string name) => figures.ContainsKey(name);

    /// <summary>The doll of a name; who isn't there is a fault.</summary>
    public Figure Find(string name) => figures.GetValueOrDefault(name) ?? throw new KeyNotFoundException($"There is no doll \"{name}\"");

    internal bool HasPose(string name) => poses.Contains(name);

    /// <summary>Whether a limb of anybody has something for a word of the wardrobe.</summary>
    internal bool Shows(string limb, string word) => figures.Values.Any(figure => figure.Body.IndexOf(limb) is >= 0 and var place && figure.Body.Limbs[place].Garments.ContainsKey(word));
}
