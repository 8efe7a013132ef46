using Engine.Drawing;
using Engine.Objects;
using Game.Characters.Wardrobe;

namespace Game.Picker;

/// <summary>The slider below the colours in the item catalogue, which sets the brightness of the chosen colour.</summary>
public sealed class ObjectPickerColorSection : Component
{
    [Setup] private ColorSlider slider = null!;

    private ColorSelect? colorSelect; // the palette whose colour is changed

    protected override void OnDestroyed() => DisableSlider();

    /// <summary>Uses the slider for a palette. It appears as soon as a colour is chosen, because patterns have no brightness.</summary>
    public void EnableSlider(ColorSelect colorSelect)
    {
        DisableSlider();
        this.colorSelect = colorSelect;
        slider.OnSliderValueChangedEvent += OnSliderValueChanged;
        ColorSelect.OnColorSelectedEvent += OnColorSelected;
        if (colorSelect.buttons.FirstOrDefault(static button => button.Toggle.IsOn) is { } chosen)
            Show(Color.Parse(chosen.hexColor), chosen.hexColor, colorSelect.Slider.Value);
    }

    public void DisableSlider()
    {
        slider.OnSliderValueChangedEvent -= OnSliderValueChanged;
        ColorSelect.OnColorSelectedEvent -= OnColorSelected;
        slider.Alive()?.Object.Active = false;
    }

    private void Show(Color color, string hexColor, float value)
    {
        slider.Object.Active = true;
        slider.Initialize(color, hexColor, value);
    }

    private void OnSliderValueChanged(Color color, float value, string hexColor) =>
        colorSelect.Alive()?.UpdateColor(color, value, hexColor);

    private void OnColorSelected(CharacterCustomizationData.CustomizationType type, Color color, float value, string colorInHex) =>
        Show(color, colorInHex, 0);
}
