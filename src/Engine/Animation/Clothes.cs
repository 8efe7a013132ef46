using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Animation;

/// <summary>Clothes or hair with nobody in them, as one picture: for a hanger, a shop window, a button.</summary>
public static class Clothes
{
    private const float Air = 4;
    private const float HatOverCollar = 16; // nobody's head is between them

    /// <param name="figure">A doll of the rig for whose body they are cut.</param>
    /// <param name="words">Limbs, and what they wear. Hair stays white, to be tinted like its wearer's.</param>
    public static Picture Draw(string figure, IReadOnlyDictionary<string, string?> words)
    {
        var person = Rig.Current.Find(figure);
        var pieces = Lay(person.Body, words);
        if (words.ContainsKey("torso")) PutHatOnCollar(pieces);
        var area = Bounds.Empty;
        foreach (var piece in pieces) area = area.With(new Bounds(piece.Corner, piece.Corner + piece.Garment.Picture.Size));
        if (area.IsEmpty) area = new Bounds(default, new Vector2(1));
        return Picture.FromParts(area.Size + new Vector2(2 * Air), [.. from piece in pieces
            orderby piece.Garment.Order ?? piece.Limb.Order
            select new PicturePart(piece.Garment.Picture, piece.Corner - area.Min + new Vector2(Air), (piece.Garment.Tint ?? piece.Limb.Tint) == Tint.Skin ? person.Skin : Color.White)]);
    }

    /// <summary>Finds where each piece hangs on a body that stands still.</summary>
    private static List<Piece> Lay(Body body, IReadOnlyDictionary<string, string?> words)
    {
        var worn = new Garment?[body.Limbs.Count];
        var joints = new Vector2[worn.Length];
        PutOn(body.Wear);
        var bare = (Garment?[])worn.Clone();
        PutOn(words);
        var pieces = new List<Piece>();
        for (var i = 1; i < worn.Length; i++)
        {
            var limb = body.Limbs[i];
            joints[i] = joints[limb.Parent] + limb.Joint - (worn[limb.Parent]?.Pivot ?? default);
            if (worn[i] is { } garment && garment != bare[i]) pieces.Add(new Piece(limb, garment, joints[i] - garment.Pivot));
        }
        return pieces;

        void PutOn(IReadOnlyDictionary<string, string?> entries)
        {
            foreach (var (limb, word) in entries)
                foreach (var place in body.Sides(limb)) worn[place] = body.Limbs[place].Find(word, null);
        }
    }

    /// <summary>Spectacles would hang in the air between the two.</summary>
    private static void PutHatOnCollar(List<Piece> pieces)
    {
        pieces.RemoveAll(static piece => piece.Limb.Name == "glasses");
        var hat = pieces.FindIndex(static piece => piece.Limb.Name == "headgear");
        if (hat < 0) return;
        var (limb, garment, corner) = pieces[hat];
        var collar = pieces.Where(piece => piece.Limb != limb).Min(static piece => piece.Corner.Y);
        pieces[hat] = new Piece(limb, garment, corner with { Y = collar + HatOverCollar - garment.Picture.Size.Y });
    }

    private readonly record struct Piece(Limb Limb, Garment Garment, Vector2 Corner);
}
