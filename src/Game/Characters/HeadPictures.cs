using Engine.Dolls;
using Engine.Drawing;

namespace Game.Characters;

/// <summary>Draws a character's head as one picture, for a small button.</summary>
public static class HeadPictures
{
    private const string Head = "head";

    private static readonly Dictionary<string, string?> Bareheaded = new() { ["headgear"] = null };

    /// <param name="figureName">Name of a figure of the rig. It is drawn with its original hair, hat and glasses.</param>
    public static Picture Draw(string figureName)
    {
        var figure = Rig.Current.Find(figureName);
        return LimbPicture.Combine(figure.GetLimbPictures(figure.Wear, Head), figure.GetColor);
    }

    /// <summary>Draws a character's head with another haircut.</summary>
    /// <param name="hair">Limbs of the head and what they wear.</param>
    public static Picture Draw(Doll wearer, IReadOnlyDictionary<string, string?> hair)
    {
        var figure = Rig.Current.Find(wearer.Figure);
        return LimbPicture.Combine(figure.GetLimbPictures(figure.Wear.Concat(Bareheaded).Concat(hair), Head), wearer.GetColor);
    }
}
