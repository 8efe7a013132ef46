using Engine.Drawing;
using Engine.Objects;
using Trellum.UI;
using static Game.Characters.Wardrobe.CharacterCustomizationData;

namespace Game.Characters.Wardrobe;

/// <summary>A page with a palette and a slider for the brightness of the colour that is chosen.</summary>
public sealed class ColorSelect : TabSection
{
    [Setup] private ColorSlider slider = null!;
    [Setup] private SceneObject? disableGameObject;

    private ColorSelectButton? currentlySelectedButton;

    /// <summary>Somebody chose a colour, on whichever page: what it is for, the colour, its brightness, and how the palette writes it.</summary>
    public static event Action<CustomizationType, Color, float, string>? OnColorSelectedEvent;

    /// <summary>The same colour became darker or brighter.</summary>
    public static event Action<CustomizationType, Color, float, string>? OnColorUpdatedEvent;

    /// <summary>What this page's colours are for; None for anything but people.</summary>
    public CustomizationType customizationType { get; set; }

    public HashSet<ColorSelectButton> buttons { get; } = [];

    public ColorSlider Slider => slider;

    protected override void OnCreated() => slider.OnSliderValueChangedEvent += UpdateColor;

    protected override void OnDestroyed()
    {
        slider.OnSliderValueChangedEvent -= UpdateColor;
        foreach (var button in buttons) button.OnColorSelectedEvent -= OnColorSelected;
    }

    public override void AddItem(SceneObject item)
    {
        base.AddItem(item);
        if (item.Get<ColorSelectButton>() is { } button && buttons.Add(button)) button.OnColorSelectedEvent += OnColorSelected;
    }

    public void SetCustomizationType(CustomizationType type) => customizationType = type;

    /// <summary>Puts the slider where it was when a colour was chosen.</summary>
    public void SetSlider(string hexColor, float sliderValue)
    {
        if (Color.TryParse(hexColor, out var color)) slider.Initialize(color, hexColor, sliderValue);
    }

    /// <summary>Shows what was chosen before, if it is of this palette, and how bright.</summary>
    public void Restore(string hexColor, float sliderValue)
    {
        foreach (var button in buttons) button.Deselect();
        currentlySelectedButton = buttons.FirstOrDefault(button => button.hexColor.Equals(hexColor, StringComparison.OrdinalIgnoreCase));
        currentlySelectedButton?.Select();
        SetSlider(hexColor, sliderValue);
    }

    public void UpdateColor(Color color, float value, string hexColor) => OnColorUpdatedEvent.Raise(customizationType, color, value, hexColor);

    /// <summary>Leaves no colour chosen.</summary>
    public void Deselect()
    {
        currentlySelectedButton.Alive()?.Deselect();
        currentlySelectedButton = null;
    }

    public void ToggleColorSelect(bool isOn) => disableGameObject?.Active = isOn;

    private void OnColorSelected(ColorSelectButton button, Color color, string hexColor)
    {
        slider.Initialize(color, hexColor, 0);
        OnColorSelectedEvent.Raise(customizationType, color, slider.Value, hexColor);
        currentlySelectedButton = button;
    }
}
