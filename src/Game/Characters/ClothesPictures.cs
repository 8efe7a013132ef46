using Engine.Dolls;
using Engine.Drawing;

namespace Game.Characters;

/// <summary>Draws clothes or hair without a wearer as one picture, for a hanger, a shop window or a button.</summary>
public static class ClothesPictures
{
    private const float HatOverCollar = 16; // distance between the hat and the collar, with no head in between

    /// <param name="figureName">Name of a figure of the rig whose body the clothes fit.</param>
    /// <param name="wear">Limbs and what they wear. Hair is drawn in white, so that it can be tinted.</param>
    public static Picture Draw(string figureName, IReadOnlyDictionary<string, string?> wear)
    {
        var figure = Rig.Current.Find(figureName);
        var pieces = figure.GetLimbPictures(wear).FindAll(static piece => !piece.IsBare);
        if (wear.ContainsKey("torso")) PutHatOnCollar(pieces);
        return LimbPicture.Combine(pieces, tint => tint == "skin" ? figure.GetColor(tint) : Color.White);
    }

    /// <summary>Moves the hat down to the collar, and removes glasses, which would float between the two.</summary>
    private static void PutHatOnCollar(List<LimbPicture> pieces)
    {
        pieces.RemoveAll(static piece => piece.Limb == "glasses");
        var hat = pieces.FindIndex(static piece => piece.Limb == "headgear");
        if (hat < 0) return;
        var collar = pieces.Where((_, index) => index != hat).Min(static piece => piece.Corner.Y);
        pieces[hat] = pieces[hat] with { Corner = pieces[hat].Corner with { Y = collar + HatOverCollar - pieces[hat].Picture.Size.Y } };
    }
}
