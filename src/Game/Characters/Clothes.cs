using Engine.Dolls;
using Engine.Drawing;

namespace Game.Characters;

/// <summary>Clothes or hair with nobody in them, as one picture: for a hanger, a shop window, a button.</summary>
public static class Clothes
{
    private const float HatOverCollar = 16; // nobody's head is between them

    /// <param name="figure">A doll of the rig for whose body they are cut.</param>
    /// <param name="words">Limbs, and what they wear. Hair stays white, to be tinted like its wearer's.</param>
    public static Picture Draw(string figure, IReadOnlyDictionary<string, string?> words)
    {
        var person = Rig.Current.Find(figure);
        var pieces = person.Cut(words).FindAll(static piece => !piece.IsBare);
        if (words.ContainsKey("torso")) PutHatOnCollar(pieces);
        return Cutout.Draw(pieces, tint => tint == "skin" ? person.ColorOf(tint) : Color.White);
    }

    /// <summary>Spectacles would hang in the air between the two.</summary>
    private static void PutHatOnCollar(List<Cutout> pieces)
    {
        pieces.RemoveAll(static piece => piece.Limb == "glasses");
        var hat = pieces.FindIndex(static piece => piece.Limb == "headgear");
        if (hat < 0) return;
        var collar = pieces.Where((_, place) => place != hat).Min(static piece => piece.Corner.Y);
        pieces[hat] = pieces[hat] with { Corner = pieces[hat].Corner with { Y = collar + HatOverCollar - pieces[hat].Picture.Size.Y } };
    }
}
