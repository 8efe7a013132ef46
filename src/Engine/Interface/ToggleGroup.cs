using Engine.Objects;

namespace Engine.Interface;

/// <summary>Allows at most one of its toggles to be on.</summary>
public sealed class ToggleGroup : Component
{
    [Setup] private bool allowsNone;

    private readonly List<Toggle> toggles = [];

    /// <summary>Whether the player can switch off the toggle that is on.</summary>
    public bool AllowsNone { get => allowsNone; set => allowsNone = value; }

    /// <summary>The toggle that is on, or null.</summary>
    public Toggle? Selected => toggles.Find(static toggle => toggle.IsOn);

    /// <summary>Whether a toggle has to stay on, because the group needs one and no other is on.</summary>
    internal bool MustStayOn(Toggle toggle) => !allowsNone && !toggles.Exists(other => other != toggle && other.IsOn);

    internal void Add(Toggle toggle)
    {
        toggles.Add(toggle);
        if (toggle.IsOn) SwitchOffAllBut(toggle);
    }

    internal void Remove(Toggle toggle) => toggles.Remove(toggle);

    internal void SwitchOffAllBut(Toggle chosen)
    {
        for (var i = toggles.Count - 1; i >= 0; i--)
            if (toggles[i] != chosen) toggles[i].IsOn = false;
    }
}
