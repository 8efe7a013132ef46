using Engine.Objects;
using Engine.Physics;

namespace Game.WorldModel;

/// <summary>A place to land on: a table top, a shelf, a lap.</summary>
public class Surface : Component
{
    private Collider? _collider;

    /// <summary>The shape that it is measured by, live: it may move and grow.</summary>
    public Collider Collider => _collider ??= Get<Collider>() ?? throw new InvalidOperationException($"{Path} has no collider to land on");

    public float GetTopEdge() => ColliderHelper.GetTopEdge(Collider);

    public float GetBottomEdge() => ColliderHelper.GetBottomEdge(Collider);

    public float GetLeftEdge() => ColliderHelper.GetLeftEdge(Collider);

    public float GetRightEdge() => ColliderHelper.GetRightEdge(Collider);

    /// <summary>Lets everything fall that lies on it or below it.</summary>
    [Operation]
    public void UnparentAndDropAllObjects()
    {
        foreach (var draggable in Object.AllBelow<Draggable>())
        {
            if (draggable.Object == Object) continue;
            draggable.Object.SetParent(null);
            draggable.Fall();
        }
    }

    protected override void OnStarted() => Object.Layer = LandingLayer;

    protected virtual int LandingLayer => World.SurfaceLayer;
}
