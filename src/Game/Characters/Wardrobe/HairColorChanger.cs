using Engine.Drawing;
using Engine.Objects;

namespace Game.Characters.Wardrobe;

/// <summary>An object that dyes the hair that it touches.</summary>
public sealed class HairColorChanger : Component
{
    [Setup] private Color hairColor = Color.White;

    public Color HairColor => hairColor;
}
