using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Characters.Wardrobe;

/// <summary>Makes a colour of the palette a little darker or brighter.</summary>
public sealed class ColorSlider : Component
{
    [Setup] private Image? backgroundImage;
    [Setup] private Image? fillerImage;
    [Setup] private Slider slider = null!;
    [Setup] private float variance = 0.2f;
    [Setup] private float darkest; // the lowest brightness; in darker colours, the lines of a face can't be seen
    [Setup] private bool skipColoringSlider;
    [Setup] private bool dontTriggerCallback;

    private string currentColorInHex = "";

    /// <summary>Raised when the player has moved the slider, with the new colour, its brightness, and the original colour's code.</summary>
    public event Action<Color, float, string>? OnSliderValueChangedEvent;

    /// <summary>The chosen brightness, from 0 to 1.</summary>
    public float Value { get; private set; }

    /// <summary>The colour as it is in the palette.</summary>
    public Color currentColor { get; private set; } = Color.White;

    protected override void OnCreated() => slider.Changed += OnSliderChanged;

    protected override void OnDestroyed() => slider.Changed -= OnSliderChanged;

    /// <summary>Shows a colour. Raises no event, since the player hasn't chosen anything.</summary>
    /// <param name="hexColor">The colour's code in the palette; empty to keep the last one.</param>
    /// <param name="sliderValue">The brightness that was chosen before; 0 for the colour's own.</param>
    public void Initialize(Color color, string hexColor, float sliderValue)
    {
        currentColor = color;
        dontTriggerCallback = true;
        var ownBrightness = color.ToHsv().Z;
        slider.Min = Math.Clamp(ownBrightness - variance, MathF.Min(darkest, ownBrightness), 1);
        slider.Max = Math.Clamp(ownBrightness + variance, 0, 1);
        slider.Value = sliderValue > 0 ? sliderValue : ownBrightness;
        Value = slider.Value;
        Draw();
        dontTriggerCallback = false;
        if (!string.IsNullOrWhiteSpace(hexColor)) currentColorInHex = hexColor;
    }

    public static string ConvertToHex(Color color) => $"#{color.ToHex()}";

    private void OnSliderChanged(float value)
    {
        if (dontTriggerCallback) return;
        Value = value;
        Draw();
        OnSliderValueChangedEvent.Raise(GetShade(), value, currentColorInHex);
    }

    private void Draw()
    {
        var color = skipColoringSlider ? currentColor : GetShade();
        backgroundImage?.Tint = color;
        fillerImage?.Tint = color;
    }

    /// <summary>Returns the colour with the chosen brightness, rounded as it will be saved.</summary>
    private Color GetShade()
    {
        var hsv = currentColor.ToHsv();
        return Color.Parse(ConvertToHex(Color.FromHsv(hsv.X, hsv.Y, Value)));
    }
}
