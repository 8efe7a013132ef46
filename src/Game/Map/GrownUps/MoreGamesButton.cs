/*
 * Fills the tile's icon, logo and name from its own values when MoreGamesOverlay calls Initialize,
 * which it does only for tiles that it leaves active.
 */
using Engine.Content;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Map.GrownUps;

/// <summary>A small tile for another game from the same developer.</summary>
[NotForPacks]
public sealed class MoreGamesButton : Component
{
    [Setup] private Picture? icon;
    [Setup] private Picture? textIcon;
    [Setup] private string text = "";
    [Setup] private Image? iconImage;
    [Setup] private Image? textIconImage;
    [Setup] private Label? gameNameText;

    public void Initialize() => GameLabel.Show((icon, iconImage), (textIcon, textIconImage), (text, gameNameText));
}
