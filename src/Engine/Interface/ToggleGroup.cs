using Engine.Objects;

namespace Engine.Interface;

/// <summary>Lets at most one of its toggles be on.</summary>
public sealed class ToggleGroup : Component
{
    [Setup] private bool allowsNone;

    private readonly List<Toggle> toggles = [];

    /// <summary>Whether the one that is on can be switched off again.</summary>
    public bool AllowsNone { get => allowsNone; set => allowsNone = value; }

    /// <summary>The one that is on.</summary>
    public Toggle? Chosen => toggles.Find(static toggle => toggle.IsOn);

    /// <summary>Whether one has to be on, and no other is.</summary>
    internal bool Needs(Toggle toggle) => !allowsNone && !toggles.Exists(other => other != toggle && other.IsOn);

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
