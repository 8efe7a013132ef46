using Engine.Dolls;
using Engine.Drawing;

namespace Game.Characters;

/// <summary>Draws a character's head as one picture, for a small button.</summary>
public static class HeadPictures
{
    private const string Head = "head";

    private static readonly Dictionary<string, string?> Bareheaded = new() { ["headgear"] = null };

    /// <param name="figure">Name of a figure of the rig. It is drawn with its original hair, hat and glasses.</param>
    public static Picture Draw(string figure)
    {
        var person = Rig.Current.Find(figure);
        return LimbPicture.Combine(person.GetLimbPictures(person.Wear, Head), person.ColorOf);
    }

    /// <summary>Draws a character's head with another haircut.</summary>
    /// <param name="hair">Limbs of the head and what they wear.</param>
    public static Picture Draw(Doll wearer, IReadOnlyDictionary<string, string?> hair)
    {
        var person = Rig.Current.Find(wearer.Figure);
        return LimbPicture.Combine(person.GetLimbPictures(person.Wear.Concat(Bareheaded).Concat(hair), Head), wearer.ColorOf);
    }
}
