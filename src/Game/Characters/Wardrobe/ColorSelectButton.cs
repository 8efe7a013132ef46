using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Characters.Wardrobe;

/// <summary>A button for one colour of a palette.</summary>
public sealed class ColorSelectButton : Component
{
    [Setup] private Toggle toggle = null!;
    [Setup] private ColorView? colorView;

    /// <summary>Raised when the button is switched on, with its colour and that colour's code in the palette.</summary>
    public event Action<ColorSelectButton, Color, string>? OnColorSelectedEvent;

    public Toggle Toggle => toggle;

    public Color Color { get; private set; }

    /// <summary>The colour's code in the palette.</summary>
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
