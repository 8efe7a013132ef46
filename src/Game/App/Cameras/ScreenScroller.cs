/*
 * Pans the camera while a dragged item is level with this object or beyond it, towards the
 * configured edge. EnableScroller supplies the item's position, which OnFrame compares through
 * ContainsTarget until DisableScroller is called. UpdatePosition places this object relative to
 * the camera, on creation and whenever a Pan reports new bounds.
 */
using System.Numerics;
using Engine.Objects;

namespace Game.App.Cameras;

/// <summary>Scrolls the view while an item is dragged near one edge of it.</summary>
public sealed class ScreenScroller : Component
{
    [Setup] private Pan.Direction direction;
    [Setup] private OffsetType edgeOffsetType = OffsetType.Percent;
    [Setup] private float edgeOffset = 1;
    [Setup] private float speedMultiplier = 1;

    private Pan? pan;
    private bool _enabled;
    private Func<Vector3>? getTargetPositionDelegate;

    public enum OffsetType { Fixed, Percent }

    public Pan.Direction Direction => direction;

    protected override void OnCreated()
    {
        pan = FindAbove<Pan>();
        // Pan may not have been created yet, and UpdatePosition needs the size of the view that
        // this measures.
        pan?.Initialize();
        Pan.OnBoundsUpdatedEvent += UpdatePosition;
        UpdatePosition();
        DisableScroller();
    }

    /// <summary>
    /// The event is static, so it would otherwise keep calling this object after its destruction.
    /// </summary>
    protected override void OnDestroyed() => Pan.OnBoundsUpdatedEvent -= UpdatePosition;

    protected override void OnFrame()
    {
        if (_enabled && ContainsTarget()) pan?.PanCamera(direction, speedMultiplier);
    }

    /// <param name="getTargetPosition">Returns the position of the dragged item.</param>
    public void EnableScroller(Func<Vector3> getTargetPosition)
    {
        getTargetPositionDelegate = getTargetPosition;
        _enabled = true;
    }

    public void DisableScroller()
    {
        getTargetPositionDelegate = null;
        _enabled = false;
    }

    public bool ContainsTarget()
    {
        if (getTargetPositionDelegate?.Invoke() is not { } target || !_enabled) return false; // the delegate may disable this scroller
        var marker = Object.Position;
        // Compares one axis only: an item far above or below still scrolls a view to the right
        // once its X reaches the marker's.
        return direction switch
        {
            Pan.Direction.Up => target.Y >= marker.Y,
            Pan.Direction.Down => target.Y <= marker.Y,
            Pan.Direction.Left => target.X <= marker.X,
            _ => target.X >= marker.X,
        };
    }

    /// <summary>Moves this object to the configured distance from its edge of the view.</summary>
    public void UpdatePosition()
    {
        if (pan is null) return;
        var width = pan.OrthographicSize.width;
        var height = pan.OrthographicSize.height;
        // The distance from the centre of the view to the marker. With a width of 20 and an edge
        // offset of 0.9 as Percent, it is 10 - 2 = 8, which is 2 units inside the edge.
        var reach = new Vector2(width / 2 - MathF.Abs(GetOffset(width)), height / 2 - MathF.Abs(GetOffset(height)));
        var shift = direction switch
        {
            Pan.Direction.Up => new Vector2(0, reach.Y),
            Pan.Direction.Down => new Vector2(0, -reach.Y),
            Pan.Direction.Left => new Vector2(-reach.X, 0),
            _ => new Vector2(reach.X, 0),
        };
        var camera = pan.Object.Position;
        Object.Position = new Vector3(camera.X + shift.X, camera.Y + shift.Y, Object.Position.Z);
    }

    /// <summary>
    /// Fixed is a distance from the edge in world units. Percent is a fraction, not a number up to
    /// 100: 1 puts the marker on the edge, and 0.5 in the centre.
    /// </summary>
    private float GetOffset(float length) => edgeOffsetType == OffsetType.Fixed ? edgeOffset : (1 - edgeOffset) * length;
}
