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

    /// <summary>The rig from all content folders, of which all dolls are made.</summary>
    public static Rig Current => AnimationLibrary.Rig;

    /// <summary>The names of all dolls.</summary>
    public IEnumerable<string> Names => figures.Keys;

    /// <summary>Whether there is a doll of this name.</summary>
    public bool Has(string name) => figures.ContainsKey(name);

    /// <summary>Returns the doll of a name. Throws if there is none.</summary>
    public Figure Find(string name) => figures.GetValueOrDefault(name) ?? throw new KeyNotFoundException($"There is no doll \"{name}\"");

    internal bool HasPose(string name) => poses.Contains(name);

    /// <summary>Whether any doll has a garment of this name for a limb.</summary>
    internal bool HasGarment(string limb, string garment) =>
        figures.Values.Any(figure =>
            figure.Body.IndexOf(limb) is >= 0 and var index && figure.Body.Limbs[index].Garments.ContainsKey(garment));
}
