using System.Globalization;
using Engine.Interface;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Shows the number that a slider stands for, and lets the player write another.</summary>
public sealed class SliderValueDisplay : Component
{
    [Setup] private InputField inputField = null!;
    [Setup] private int significantDigitCount = 2;

    private Slider? slider;
    private bool isWriting; // the player, who isn't to be interrupted by a tidier number

    protected override void OnCreated()
    {
        slider = Get<Slider>();
        slider?.Changed += OnSliderChanged;
        inputField.Changed += OnTextChanged;
    }

    protected override void OnDestroyed()
    {
        slider?.Changed -= OnSliderChanged;
        inputField.Changed -= OnTextChanged;
    }

    private void OnSliderChanged(float value)
    {
        if (isWriting) return;
        isWriting = true; // what is shown is rounded: the slider keeps its value
        inputField.Text = value.ToString(significantDigitCount > 0 ? $"n{significantDigitCount}" : "g", CultureInfo.CurrentCulture);
        isWriting = false;
    }

    private void OnTextChanged(string text)
    {
        if (isWriting || slider is null || !float.TryParse(text, CultureInfo.CurrentCulture, out var value) || !float.IsFinite(value)) return;
        isWriting = true;
        slider.Value = value;
        isWriting = false;
    }
}
