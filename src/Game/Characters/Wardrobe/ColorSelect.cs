using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Trellum.UI;
using static Game.Characters.Wardrobe.CharacterCustomizationData;

namespace Game.Characters.Wardrobe;

/// <summary>A section with a palette, and a slider for the brightness of the selected colour.</summary>
public sealed class ColorSelect : TabSection
{
    [Setup] private ColorSlider slider = null!;
    [Setup] private SceneObject? disableGameObject;

    private ColorSelectButton? currentlySelectedButton;

    /// <summary>Raised when a colour was selected in any section, with its type, the colour, its brightness, and its code.</summary>
    public static event Action<CustomizationType, Color, float, string>? OnColorSelectedEvent;

    /// <summary>Raised when the slider has changed the brightness of a colour, with the same arguments.</summary>
    public static event Action<CustomizationType, Color, float, string>? OnColorUpdatedEvent;

    /// <summary>The part of a character that this section colours; None if it colours something else.</summary>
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

    /// <summary>Adds a button for each colour of a palette.</summary>
    public void Fill(ColorData colors, ColorSelectButton template)
    {
        foreach (var hexColor in colors.HexColors)
        {
            var swatch = template.Object.Copy().Get<ColorSelectButton>()!;
            swatch.Initialize(hexColor);
            AddItem(swatch.Object);
            swatch.Toggle.Group = swatch.Object.Parent?.Get<ToggleGroup>();
        }
    }

    /// <summary>Restores the slider for a colour and the brightness that was chosen for it.</summary>
    public void SetSlider(string hexColor, float sliderValue)
    {
        if (Color.TryParse(hexColor, out var color)) slider.Initialize(color, hexColor, sliderValue);
    }

    /// <summary>Selects a colour that was chosen before, if it is in the palette, and restores the slider.</summary>
    public void Restore(string hexColor, float sliderValue)
    {
        foreach (var button in buttons) button.Deselect();
        currentlySelectedButton = buttons.FirstOrDefault(button => button.hexColor.Equals(hexColor, StringComparison.OrdinalIgnoreCase));
        currentlySelectedButton?.Select();
        SetSlider(hexColor, sliderValue);
    }

    /// <summary>
    /// Selects the colour that was chosen for a character, and restores the slider.
    /// The character's visible colour may not be in the palette, since the slider makes it darker or brighter.
    /// </summary>
    /// <param name="chosen">What the player has chosen for the character, null for nothing.</param>
    public void Restore(CharacterCustomizer character, CustomizationSerializer.CharacterData? chosen)
    {
        var (hexColor, brightness) = customizationType == CustomizationType.SkinColor
            ? (chosen?.SkinColor, chosen?.SkinColorValue)
            : (chosen?.HairColor, chosen?.HairColorValue);
        if (string.IsNullOrWhiteSpace(hexColor)) Restore($"#{character.GetColorAsHex(customizationType).TrimStart('#')}", 0);
        else Restore(hexColor, brightness ?? 0);
    }

    public void UpdateColor(Color color, float value, string hexColor) =>
        OnColorUpdatedEvent.Raise(customizationType, color, value, hexColor);

    /// <summary>Deselects the selected colour.</summary>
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
