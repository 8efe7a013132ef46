using Engine.Drawing;
using Engine.Objects;

namespace Game.Characters.Wardrobe;

/// <summary>Something that dyes the hair which it touches.</summary>
public sealed class HairColorChanger : Component
{
    [Setup] private Color hairColor = Color.White;

    public Color HairColor => hairColor;
}
