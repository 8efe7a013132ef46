/*
 * Composes a single picture from the head limb and whatever hangs on it. The public overloads
 * choose clothes and colours, from the figure alone or from a living doll, and share one private
 * path. There, Lay picks a garment and corner for each limb, then the corners are shifted into a
 * common frame, sorted and tinted.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Animation;

/// <summary>Somebody's head as one picture, for a small button.</summary>
public static class Heads
{
    private const float Air = 4;

    private static readonly Dictionary<string, string?> bareheaded = new() { ["headgear"] = null };

    /// <param name="figure">One of the rig. Hair, hat and glasses are her own, whatever she wears today.</param>
    public static Picture Draw(string figure)
    {
        var person = Rig.Current.Find(figure);
        return Draw(person, person.Wear, person.Skin, person.Hair);
    }

    /// <summary>What a haircut would look like on somebody.</summary>
    /// <param name="hair">Limbs of the head, and what they wear.</param>
    public static Picture Draw(Doll wearer, IReadOnlyDictionary<string, string?> hair)
    {
        var person = Rig.Current.Find(wearer.Figure);
        // Later entries win in Lay, so the null takes off her own headgear, yet the given hair
        // could still put one on.
        return Draw(person, person.Wear.Concat(bareheaded).Concat(hair), wearer.Skin, wearer.Hair);
    }

    private static Picture Draw(Figure person, IEnumerable<KeyValuePair<string, string?>> wear, Color skin, Color hair)
    {
        var pieces = Lay(person.Body, wear);
        var area = Bounds.Empty;
        foreach (var piece in pieces) area = area.With(new Bounds(piece.Corner, piece.Corner + piece.Garment.Picture.Size));
        // Subtracting the area's minimum makes corners start at Air, whatever the head's own joint
        // was; equal orders keep the body's sequence.
        return Picture.FromParts(area.Size + new Vector2(2 * Air), [.. from piece in pieces
            orderby piece.Garment.Order ?? piece.Limb.Order
            let tint = (piece.Garment.Tint ?? piece.Limb.Tint) switch { Tint.Skin => skin, Tint.Hair => hair, _ => Color.White }
            select new PicturePart(piece.Garment.Picture, piece.Corner - area.Min + new Vector2(Air), tint)]);
    }

    /// <summary>The head, and all that hangs on it.</summary>
    private static List<(Limb Limb, Garment Garment, Vector2 Corner)> Lay(Body body, IEnumerable<KeyValuePair<string, string?>> wear)
    {
        var words = new Dictionary<int, string?>();
        foreach (var (limb, word) in body.Wear.Concat(wear))
            foreach (var place in body.Sides(limb)) words[place] = word;
        var underHat = body.IndexOf("headgear") is >= 0 and var hat ? body.Limbs[hat].Find(words.GetValueOrDefault(hat), null)?.Versions ?? [] : [];
        var onHead = new Dictionary<int, (Garment? Garment, Vector2 Joint)>();
        var pieces = new List<(Limb Limb, Garment Garment, Vector2 Corner)>();
        for (var place = body.IndexOf("head"); place < body.Limbs.Count; place++)
        {
            var limb = body.Limbs[place];
            // Only the head passes without a known parent, as the first entry. Parents must
            // precede their children in the body, or these are skipped.
            if (!onHead.TryGetValue(limb.Parent, out var parent) && onHead.Count > 0) continue;
            var garment = limb.Find(words.GetValueOrDefault(place), Array.Find(underHat, version => version.Limb == limb.Name).Version);
            var joint = parent.Joint + limb.Joint - (parent.Garment?.Pivot ?? default);
            // Stored even without a garment, so that limbs hanging on a bare one still find their
            // place.
            onHead[place] = (garment, joint);
            if (garment is not null) pieces.Add((limb, garment, joint - garment.Pivot));
        }
        return pieces;
    }
}
