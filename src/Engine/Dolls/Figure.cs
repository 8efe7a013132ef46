using System.Numerics;
using Engine.Drawing;

namespace Engine.Dolls;

/// <summary>One doll of the rig, and what she looks like before anybody dresses her.</summary>
public sealed class Figure
{
    internal Figure(Body body) => Body = body;

    /// <summary>What goes with every outfit, such as her hair.</summary>
    public IReadOnlyDictionary<string, string?> Wear { get; internal init; } = new Dictionary<string, string?>();

    internal Body Body { get; }

    /// <summary>What she wears by herself.</summary>
    internal string Outfit { get; init; } = "";

    internal IReadOnlyDictionary<string, Color> Colors { get; init; } = new Dictionary<string, Color>();

    /// <summary>One that she takes everywhere.</summary>
    internal Seat? Seat { get; init; }

    /// <summary>What a tint of the rig means for her, such as skin; white if nothing of her has it.</summary>
    public Color ColorOf(string tint) => Colors.GetValueOrDefault(tint, Color.White);

    /// <summary>Cuts out what she shows when she stands still, limb by limb.</summary>
    /// <param name="words">Limbs, and what they wear besides what her body always does.</param>
    /// <param name="from">This limb and those that hang on it; by default all.</param>
    public List<Cutout> Cut(IEnumerable<KeyValuePair<string, string?>> words, string from = "Main")
    {
        var limbs = Body.Limbs;
        var bare = Body.Find(Body.Wear);
        var worn = Body.Find(Body.Wear.Concat(words));
        var (joints, isWanted) = (new Vector2[limbs.Count], new bool[limbs.Count]);
        var cutouts = new List<Cutout>();
        for (var i = 0; i < limbs.Count; i++)
        {
            var (limb, garment) = (limbs[i], worn[i]);
            isWanted[i] = limb.Name == from || (limb.Parent >= 0 && isWanted[limb.Parent]);
            if (limb.Parent >= 0) joints[i] = joints[limb.Parent] + limb.Joint - (worn[limb.Parent]?.Pivot ?? default);
            if (isWanted[i] && garment is not null) cutouts.Add(new Cutout(limb.Name, garment.Picture, joints[i] - garment.Pivot, garment.Order ?? limb.Order, garment.Tint ?? limb.Tint, garment == bare[i]));
        }
        return cutouts;
    }

    /// <summary>Finds all pictures that she can ever show, so that nobody waits for one later.</summary>
    internal void FindPictures()
    {
        foreach (var limb in Body.Limbs)
            foreach (var garment in limb.Garments.Values) _ = garment?.Picture;
    }
}
