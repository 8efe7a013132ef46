using Engine.Interface;
using Engine.Objects;

namespace Game.Map;

/// <summary>The centre of a page of the map. Knows the neighbouring pages, and is the parent of the page's buttons.</summary>
public sealed class ScrollMapAnchor : Component
{
    [Setup] public ScrollMapAnchor? left { get; private set; }
    [Setup] public ScrollMapAnchor? right { get; private set; }
    [Setup] public ScrollMapAnchor? up { get; private set; }
    [Setup] public ScrollMapAnchor? down { get; private set; }

    public void SetButtonsActive(bool areEnabled)
    {
        foreach (var button in Object.AllBelow<Button>()) button.Enabled = areEnabled;
    }
}
