using Engine.Drawing;
using Engine.Interface;

namespace Game.Map.GrownUps;

/// <summary>Shows a game's icon, logo and name.</summary>
internal static class GameLabel
{
    /// <summary>Shows each part for which there is both a value and an element.</summary>
    public static void Show(
        (Picture? Picture, Image? Target) icon, (Picture? Picture, Image? Target) textIcon, (string Text, Label? Target) name)
    {
        Show(icon.Picture, icon.Target);
        Show(textIcon.Picture, textIcon.Target);
        if (name is { Text.Length: > 0, Target: { } label }) label.Text = name.Text;
    }

    private static void Show(Picture? picture, Image? target)
    {
        if (picture is not null && target is not null) target.Picture = picture;
    }
}
