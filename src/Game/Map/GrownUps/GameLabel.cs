using Engine.Drawing;
using Engine.Interface;

namespace Game.Map.GrownUps;

/// <summary>Shows a game's icon, logo and name.</summary>
internal static class GameLabel
{
    /// <summary>Shows each part for which there is both a value and an element.</summary>
    public static void Show(
        (Picture? Picture, Image? Place) icon, (Picture? Picture, Image? Place) lettering, (string Text, Label? Place) name)
    {
        Show(icon.Picture, icon.Place);
        Show(lettering.Picture, lettering.Place);
        if (name is { Text.Length: > 0, Place: { } label }) label.Text = name.Text;
    }

    private static void Show(Picture? picture, Image? place)
    {
        if (picture is not null && place is not null) place.Picture = picture;
    }
}
