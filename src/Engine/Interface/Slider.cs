using System.Numerics;
using Engine.Drawing;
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

    /// <summary>The value became another one, by the player, by code, or because its range shrank.</summary>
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

    /// <summary>Always within its range, and whole if it has to be.</summary>
    public float Value
    {
        get => value;
        set
        {
            var next = Math.Clamp(isWhole ? MathF.Round(value) : value, min, MathF.Max(min, max));
            var hasChanged = next != this.value;
            this.value = next;
            ShowState();
            if (hasChanged) Changed.Raise(next);
        }
    }

    /// <summary>The value as a share of its range.</summary>
    private float Share => max > min ? (value - min) / (max - min) : 0;

    void IPointerDown.OnPointerDown(Press press) => Follow(press);

    void IDrag.OnDrag(Press press) => Follow(press);

    internal override void ShowState()
    {
        base.ShowState();
        var size = Frame.Of(Object).Size;
        var (inset, length) = (size.Y / 2, size.X - size.Y);
        if (knob.Alive() is { } moving) Frame.Of(moving).Place("left", new Vector2(inset + Share * length, 0));
        if (fill.Alive() is { } growing) Frame.Of(growing).Size = new Vector2(size.Y + Share * length, size.Y);
    }

    private void Follow(Press press)
    {
        if (!IsUsable) return;
        var area = Frame.Of(Object).Area;
        var length = area.Size.X - area.Size.Y;
        var at = press.PositionIn(Object).X - area.Min.X - area.Size.Y / 2;
        if (length > 0) Value = min + Math.Clamp(at / length, 0, 1) * (max - min);
    }
}
