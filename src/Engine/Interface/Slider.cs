using System.Numerics;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>Sets a number by a knob on a track.</summary>
public sealed class Slider : Control, IPointerDown, IDrag
{
    [Setup] private float min;
    [Setup] private float max = 1;
    [Setup] private float value;
    [Setup] private bool isWhole;
    [Setup] private SceneObject? fill;
    [Setup] private SceneObject? knob;

    /// <summary>Raised when the value has changed, by the player, by code, or because its range has shrunk.</summary>
    public event Action<float>? Changed;

    public float Min
    {
        get => min;
        set
        {
            min = value;
            Value = this.value;
        }
    }

    public float Max
    {
        get => max;
        set
        {
            max = value;
            Value = this.value;
        }
    }

    /// <summary>The chosen number. It is always within the range, and rounded if it has to be whole.</summary>
    public float Value
    {
        get => value;
        set
        {
            var newValue = Math.Clamp(isWhole ? MathF.Round(value) : value, min, MathF.Max(min, max));
            var hasChanged = newValue != this.value;
            this.value = newValue;
            UpdateAppearance();
            if (hasChanged) Changed.Raise(newValue);
        }
    }

    /// <summary>The coloured part of the track, from its left end to the knob.</summary>
    public SceneObject? Fill { get => fill; set => fill = value; }

    public SceneObject? Knob { get => knob; set => knob = value; }

    /// <summary>The position of the value in its range, from 0 to 1.</summary>
    private float Share => max > min ? (value - min) / (max - min) : 0;

    /// <summary>The distance between an end of the track and the outermost position of the knob's middle.</summary>
    private float Inset => Frame.Of(Object).Size.Y / 2;

    void IPointerDown.OnPointerDown(Press press) => Follow(press);

    void IDrag.OnDrag(Press press) => Follow(press);

    internal override void UpdateAppearance()
    {
        base.UpdateAppearance();
        // Both are anchored by shares of the track's length, so that they stay right when it changes.
        var inset = Inset;
        if (knob.Alive() is { } knobObject)
        {
            var frame = Frame.Of(knobObject);
            frame.AnchorMin = new Vector2(Share, 0.5f);
            frame.AnchorMax = new Vector2(Share, 0.5f);
            frame.Pivot = new Vector2(0.5f);
            frame.Position = new Vector2(inset * (1 - 2 * Share), 0);
        }
        if (fill.Alive() is { } fillObject)
        {
            var frame = Frame.Of(fillObject);
            frame.AnchorMin = Vector2.Zero;
            frame.AnchorMax = new Vector2(Share, 1);
            frame.LowerLeft = Vector2.Zero;
            frame.UpperRight = new Vector2(2 * inset * (1 - Share), 0);
        }
    }

    private void Follow(Press press)
    {
        if (!IsUsable) return;
        var area = Frame.Of(Object).Area;
        var length = area.Size.X - 2 * Inset;
        var at = press.PositionIn(Object).X - area.Min.X - Inset;
        if (length > 0) Value = min + Math.Clamp(at / length, 0, 1) * (max - min);
    }
}
