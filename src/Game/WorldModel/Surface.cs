using System.Numerics;
using Engine.Animation;
using Engine.Audio;
using Engine.Content;
using Engine.Objects;
using Engine.Physics;

namespace Game.WorldModel;

/// <summary>A place to land on: a table top, a shelf, a lap.</summary>
public class Surface : Component, IContentChecked, ICarriesThings
{
    /// <summary>What landing here sounds like, in place of the thing's own sound: grass, tiles, water.</summary>
    [Setup] private Sound? lightSound;
    [Setup] private Sound? heavySound;

    /// <summary>What landed here is told so: it swims, or is thrown up again.</summary>
    [Setup] private List<string> landingTriggers = [];

    /// <summary>What lies here is drawn on this layer: a pillow behind the sleeper.</summary>
    [Setup] private string layer = "";

    /// <summary>The inside of a plate, a pan, an oven: what is let go before it lies in there all the same, but nobody stands there.</summary>
    [Setup] private bool isVessel;

    /// <summary>A shelf in a fridge: nobody can be shut in there.</summary>
    [Setup] private bool isForThings;

    /// <summary>
    /// The inside of a bath: who is let go before its front sits in there, too. Whoever shall stand before it is put down before it. Into a basket only things go like that.
    /// </summary>
    [Setup] private bool isTub;

    /// <summary>Near the brim of a deep box: nothing falls onto it, but little things that fall into the box come to lie here.</summary>
    [Setup] private bool isBrim;

    private Collider? _collider;

    /// <summary>The shape that it is measured by, live: it may move and grow.</summary>
    public Collider Collider => _collider ??= Get<Collider>() ?? throw new InvalidOperationException($"{Path} has no collider to land on");

    public bool IsVessel => isVessel;

    public bool IsBrim => isBrim;

    public bool RefusesPeople => isVessel || isForThings;

    public Sound? LightSound => lightSound;

    public Sound? HeavySound => heavySound;

    public float GetTopEdge() => ColliderHelper.GetTopEdge(Collider);

    public float GetBottomEdge() => ColliderHelper.GetBottomEdge(Collider);

    public float GetLeftEdge() => ColliderHelper.GetLeftEdge(Collider);

    public float GetRightEdge() => ColliderHelper.GetRightEdge(Collider);

    /// <summary>Whether this height lies within its band.</summary>
    public bool ReachesTo(float height) => height >= GetBottomEdge() - Tolerances.Sum && height <= GetTopEdge() + Tolerances.Sum;

    /// <summary>What has its foot there is held before the vessel or the front of the tub, and meant to go in.</summary>
    public bool TakesFromBefore(Vector2 foot) =>
        (isVessel || (isTub && foot.Y > FindAbove<Base>()?.GetBottomEdgeCoordinate)) && foot.X >= GetLeftEdge() && foot.X <= GetRightEdge() && foot.Y < GetBottomEdge();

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

    /// <summary>Something has come to rest here.</summary>
    internal virtual void Receive(Draggable thing)
    {
        if (layer.Length > 0) thing.Get<Base>()?.SetSortingLayer(layer);
        if (landingTriggers.Count == 0 || thing.Get<Animator>() is not { } animator) return;
        foreach (var trigger in landingTriggers) animator.SetTrigger(trigger);
    }

    bool ICarriesThings.Carries(Vector2 place) => Collider.Bounds.Contains(place);

    IEnumerable<string> IContentChecked.FindFaults(bool isInScene)
    {
        if (Get<Collider>()?.Bounds.Size.Y < Tolerances.ThinnestSurface) yield return $"{Path} is too thin: things rest 0.1 below its upper edge";
        if (FindAbove<Draggable>() is { } carrier && FindAbove<Container>()?.Object.IsBelow(carrier.Object) != true)
            yield return $"What lies on {Path} is not saved with {carrier.Name}: a thing that can be carried needs a Container to hold others";
    }

    protected override void OnStarted() => Object.Layer = LandingLayer;

    protected virtual int LandingLayer => World.SurfaceLayer;
}
