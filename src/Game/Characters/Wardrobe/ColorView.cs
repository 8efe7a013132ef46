/*
 * Tints an image with the colour that a code stands for; a code that can't be parsed leaves the
 * old tint.
 */
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Characters.Wardrobe;

/// <summary>Shows a colour on an image.</summary>
public sealed class ColorView : Component
{
    [Setup] private Image? displayImage;

    public void Draw(string hexColor)
    {
        if (displayImage is not null && Color.TryParse(hexColor, out var color)) displayImage.Tint = color;
    }
}
