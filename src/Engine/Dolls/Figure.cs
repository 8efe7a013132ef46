using System.Numerics;
using Engine.Drawing;

namespace Engine.Dolls;

/// <summary>A doll of the rig, with its own clothes and colours.</summary>
public sealed class Figure
{
    internal Figure(Body body) => Body = body;

    /// <summary>The garments that limbs wear with every outfit, such as the hair.</summary>
    public IReadOnlyDictionary<string, string?> Wear { get; internal init; } = new Dictionary<string, string?>();

    /// <summary>The clothes that the doll wears until it is given others.</summary>
    public IReadOnlyDictionary<string, string?> OutfitWear => Body.Outfits.GetValueOrDefault(Outfit) ?? new Dictionary<string, string?>();

    internal Body Body { get; }

    /// <summary>The outfit that the doll wears until it is given other clothes.</summary>
    internal string Outfit { get; init; } = "";

    internal IReadOnlyDictionary<string, Color> Colors { get; init; } = new Dictionary<string, Color>();

    /// <summary>The seat that the doll takes everywhere, such as a wheelchair; null if it has none.</summary>
    internal Seat? Seat { get; init; }

    /// <summary>Whether any limb has a picture of this garment.</summary>
    public bool HasPicture(string garment) => Body.HasPicture(garment);

    /// <summary>Returns the doll's colour for a tint of the rig, such as skin; white if none of its pictures has that tint.</summary>
    public Color GetColor(string tint) => Colors.GetValueOrDefault(tint, Color.White);

    /// <summary>Returns the pictures that the motionless doll shows, limb by limb.</summary>
    /// <param name="garments">The garments of limbs, in addition to those that the body always wears.</param>
    /// <param name="from">The limb that is shown together with all limbs attached to it; by default the whole doll.</param>
    public List<LimbPicture> GetLimbPictures(IEnumerable<KeyValuePair<string, string?>> garments, string from = "Main")
    {
        var limbs = Body.Limbs;
        var bare = Body.FindGarments(Body.Wear);
        var worn = Body.FindGarments(Body.Wear.Concat(garments));
        var joints = new Vector2[limbs.Count];
        var isWanted = new bool[limbs.Count];
        var pictures = new List<LimbPicture>();
        for (var i = 0; i < limbs.Count; i++)
        {
            var limb = limbs[i];
            var garment = worn[i];
            isWanted[i] = limb.Name == from || (limb.Parent >= 0 && isWanted[limb.Parent]);
            if (limb.Parent >= 0) joints[i] = joints[limb.Parent] + limb.Joint - (worn[limb.Parent]?.Pivot ?? default);
            if (isWanted[i] && garment is not null)
            {
                pictures.Add(new LimbPicture(limb.Name, garment.Picture, joints[i] - garment.Pivot,
                    garment.Order ?? limb.Order, garment.Tint ?? limb.Tint, garment == bare[i]));
            }
        }
        return pictures;
    }

    /// <summary>Finds all pictures that the doll can ever show, so that the game doesn't have to wait for them later.</summary>
    internal void FindPictures()
    {
        foreach (var limb in Body.Limbs)
            foreach (var garment in limb.Garments.Values) _ = garment?.Picture;
    }
}
