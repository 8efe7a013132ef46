using System.Globalization;
using Engine.Interface;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Shows a slider's value in an input field, in which the player can change it.</summary>
public sealed class SliderValueDisplay : Component
{
    [Setup] private InputField inputField = null!;
    [Setup] private int significantDigitCount = 2;

    private Slider? slider;
    private bool isWriting; // while one of the two is updated because the other has changed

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
        isWriting = true; // the text is rounded and must not change the slider's value
        inputField.Text = value.ToString(significantDigitCount > 0 ? $"n{significantDigitCount}" : "g", CultureInfo.CurrentCulture);
        isWriting = false;
    }

    private void OnTextChanged(string text)
    {
        if (isWriting || slider is null || !float.TryParse(text, CultureInfo.CurrentCulture, out var value) || !float.IsFinite(value))
            return;
        isWriting = true;
        slider.Value = value;
        isWriting = false;
    }
}
