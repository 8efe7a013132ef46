using Engine.Drawing;
using Engine.Interface;

namespace Game.Map.GrownUps;

/// <summary>What a game is shown by: its icon, its name as a picture, and its name.</summary>
internal static class GameLabel
{
    /// <summary>Fills in whatever there is, where there is a place for it.</summary>
    public static void Show((Picture? Picture, Image? Place) icon, (Picture? Picture, Image? Place) lettering, (string Text, Label? Place) name)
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
