using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Characters.Wardrobe;

/// <summary>One colour of a palette. At most one is on.</summary>
public sealed class ColorSelectButton : Component
{
    [Setup] private Toggle toggle = null!;
    [Setup] private ColorView? colorView;

    /// <summary>It was switched on: its colour, and how the palette writes it.</summary>
    public event Action<ColorSelectButton, Color, string>? OnColorSelectedEvent;

    public Toggle Toggle => toggle;

    public Color Color { get; private set; }

    /// <summary>As the palette writes it.</summary>
    public string hexColor { get; private set; } = "";

    protected override void OnCreated() => toggle.Changed += OnToggled;

    protected override void OnDestroyed() => toggle.Changed -= OnToggled;

    public void Initialize(string hexColor)
    {
        Redraw(hexColor);
        this.hexColor = hexColor;
    }

    public void Redraw(string hexColor) => colorView?.Draw(hexColor);

    public void Select() => toggle.IsOn = true;

    public void Deselect() => toggle.IsOn = false;

    private void OnToggled(bool isOn)
    {
        if (!isOn) return;
        Color = Color.TryParse(hexColor, out var color) ? color : Color;
        OnColorSelectedEvent.Raise(this, Color, hexColor);
    }
}
