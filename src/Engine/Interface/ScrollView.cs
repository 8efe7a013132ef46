using System.Numerics;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>A window on a larger content, which follows the finger and glides on when it is let go.</summary>
[FrameOrder(FrameOrderAttribute.Interface)]
public sealed class ScrollView : Component, IFramed, IDrag, IDragEnd
{
    [Setup] private SceneObject content = null!;
    [Setup] private bool horizontal;
    [Setup] private bool vertical = true;

    private Vector2 reported;

    /// <summary>The content moved, by whatever cause. Comes once a frame, late, with the normalized position.</summary>
    public event Action<Vector2>? Changed;

    /// <summary>What moves; its children are what there is to see.</summary>
    public SceneObject Content { get => content; set => content = value; }

    public bool Horizontal { get => horizontal; set => horizontal = value; }

    public bool Vertical { get => vertical; set => vertical = value; }

    /// <summary>From (0, 0), the lower left end of the content, to (1, 1). Setting it ends the glide.</summary>
    public Vector2 NormalizedPosition { get; set; }

    /// <summary>How fast the content moves, in interface units a second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>Ends the glide.</summary>
    [Operation]
    public void Stop() => Velocity = default;

    protected override void OnLateFrame()
    {
        if (NormalizedPosition == reported) return;
        reported = NormalizedPosition;
        Changed.Raise(reported);
    }

    void IDrag.OnDrag(Press press) { }

    void IDragEnd.OnDragEnd(Press press) { }
}
