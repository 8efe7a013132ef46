using Engine.Content;
using Engine.Objects;
using Engine.Physics;
using Game.Behaviours;

namespace Game.WorldModel;

/// <summary>A place to land on: a table top, a shelf, a lap.</summary>
public class Surface : Component, IContentChecked
{
    private const float LeastHeight = 0.11f;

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

    IEnumerable<string> IContentChecked.FindFaults(bool isInScene)
    {
        if (Get<Collider>()?.Bounds.Size.Y < LeastHeight) yield return $"{Path} is too thin: things rest 0.1 below its upper edge";
        if (Find<Draggable>() is { } carrier && Find<Container>()?.Object.IsBelow(carrier.Object) != true)
            yield return $"What lies on {Path} is not saved with {carrier.Name}: a thing that can be carried needs a Container to hold others";
    }

    protected override void OnStarted() => Object.Layer = LandingLayer;

    protected virtual int LandingLayer => World.SurfaceLayer;
}
