using Engine.Interface;
using Engine.Objects;

namespace Game.Map;

/// <summary>The middle of one page of the map. It knows its neighbours, and the places of its page hang on it.</summary>
public sealed class ScrollMapAnchor : Component
{
    [Setup] public ScrollMapAnchor? left { get; private set; }
    [Setup] public ScrollMapAnchor? right { get; private set; }
    [Setup] public ScrollMapAnchor? up { get; private set; }
    [Setup] public ScrollMapAnchor? down { get; private set; }

    public void SetButtonsActive(bool on)
    {
        foreach (var button in Object.AllBelow<Button>()) button.Enabled = on;
    }
}
