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

    /// <summary>Lies on the track, from its left end up to the knob.</summary>
    public SceneObject? Fill { get => fill; set => fill = value; }

    public SceneObject? Knob { get => knob; set => knob = value; }

    /// <summary>The value as a share of its range.</summary>
    private float Share => max > min ? (value - min) / (max - min) : 0;

    /// <summary>From the ends of the track to the outermost places of the knob's middle.</summary>
    private float Inset => Frame.Of(Object).Size.Y / 2;

    void IPointerDown.OnPointerDown(Press press) => Follow(press);

    void IDrag.OnDrag(Press press) => Follow(press);

    internal override void ShowState()
    {
        base.ShowState();
        // Both hang on the track by shares, and so stay right when it changes its length.
        var inset = Inset;
        if (knob.Alive() is { } moving)
        {
            var frame = Frame.Of(moving);
            (frame.AnchorMin, frame.AnchorMax, frame.Pivot) = (new Vector2(Share, 0.5f), new Vector2(Share, 0.5f), new Vector2(0.5f));
            frame.Position = new Vector2(inset * (1 - 2 * Share), 0);
        }
        if (fill.Alive() is { } growing)
        {
            var frame = Frame.Of(growing);
            (frame.AnchorMin, frame.AnchorMax) = (Vector2.Zero, new Vector2(Share, 1));
            (frame.LowerLeft, frame.UpperRight) = (Vector2.Zero, new Vector2(2 * inset * (1 - Share), 0));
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
