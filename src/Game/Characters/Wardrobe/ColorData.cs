using Engine.Objects;

namespace Game.Characters.Wardrobe;

/// <summary>A palette: colours in the order in which they are shown.</summary>
public sealed class ColorData : Asset
{
    [Setup] private List<string> hexColors = [];

    public IReadOnlyList<string> HexColors => hexColors;
}
