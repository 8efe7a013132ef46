using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Animation;

/// <summary>Somebody's head as one picture, for a small button.</summary>
public static class Heads
{
    private const float Air = 4;

    /// <param name="figure">One of the rig. Hair, hat and glasses are her own, whatever she wears today.</param>
    public static Picture Draw(string figure)
    {
        var person = Rig.Current.Find(figure);
        var pieces = Lay(person);
        var area = Bounds.Empty;
        foreach (var piece in pieces) area = area.With(new Bounds(piece.Corner, piece.Corner + piece.Garment.Picture.Size));
        return Picture.FromParts(area.Size + new Vector2(2 * Air), [.. from piece in pieces
            orderby piece.Garment.Order ?? piece.Limb.Order
            let tint = (piece.Garment.Tint ?? piece.Limb.Tint) switch { Tint.Skin => person.Skin, Tint.Hair => person.Hair, _ => Color.White }
            select new PicturePart(piece.Garment.Picture, piece.Corner - area.Min + new Vector2(Air), tint)]);
    }

    /// <summary>The head, and all that hangs on it.</summary>
    private static List<(Limb Limb, Garment Garment, Vector2 Corner)> Lay(Figure person)
    {
        var (body, words) = (person.Body, new Dictionary<int, string?>());
        foreach (var (limb, word) in body.Wear.Concat(person.Wear))
            foreach (var place in body.Sides(limb)) words[place] = word;
        var underHat = body.IndexOf("headgear") is >= 0 and var hat ? body.Limbs[hat].Find(words.GetValueOrDefault(hat), null)?.Versions ?? [] : [];
        var onHead = new Dictionary<int, (Garment? Garment, Vector2 Joint)>();
        var pieces = new List<(Limb Limb, Garment Garment, Vector2 Corner)>();
        for (var place = body.IndexOf("head"); place < body.Limbs.Count; place++)
        {
            var limb = body.Limbs[place];
            if (!onHead.TryGetValue(limb.Parent, out var parent) && onHead.Count > 0) continue;
            var garment = limb.Find(words.GetValueOrDefault(place), Array.Find(underHat, version => version.Limb == limb.Name).Version);
            var joint = parent.Joint + limb.Joint - (parent.Garment?.Pivot ?? default);
            onHead[place] = (garment, joint);
            if (garment is not null) pieces.Add((limb, garment, joint - garment.Pivot));
        }
        return pieces;
    }
}
