using System.Numerics;
using Engine.Animation;
using Engine.Audio;
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;

namespace Game.WorldModel;

/// <summary>Something on which items can land, such as a table top, a shelf or a lap.</summary>
public class Surface : Component, IContentChecked, ICarriesItems
{
    /// <summary>Sound of light items that land here, instead of their own; null to keep that.</summary>
    [Setup] private Sound? lightSound;
    [Setup] private Sound? heavySound;

    /// <summary>Animator triggers set on an item that lands here, for example to let it swim.</summary>
    [Setup] private List<string> landingTriggers = [];

    /// <summary>Sorting layer of items that land here; empty to keep their own.</summary>
    [Setup] private string layer = "";

    /// <summary>
    /// Whether this is the inside of a plate, a pan or an oven: items dropped in front of it land inside, and characters can't stand there.
    /// </summary>
    [Setup] private bool isVessel;

    /// <summary>Whether characters can't stand here, for example in a fridge.</summary>
    [Setup] private bool isForThings;

    /// <summary>
    /// Whether this is the inside of a bath: whatever is dropped in front of the bath's side lands inside.
    /// Dropped lower, it stands in front of the bath.
    /// </summary>
    [Setup] private bool isTub;

    /// <summary>
    /// Whether this surface is near the upper edge of a deep box.
    /// Nothing falls onto it, but small items that fall into the box are put here.
    /// </summary>
    [Setup] private bool isBrim;

    private Collider? _collider;

    /// <summary>The surface's shape. It may move and grow.</summary>
    public Collider Collider => _collider ??= Get<Collider>() ?? throw new InvalidOperationException($"{Path} has no collider to land on");

    public bool IsVessel => isVessel;

    public bool IsBrim => isBrim;

    public bool RefusesCharacters => isVessel || isForThings;

    /// <summary>Whether characters that don't stand here are drawn in front of the items that lie here, as in a bed.</summary>
    public bool IsBehindCharacters =>
        layer.Length > 0 && SortingLayers.IndexOf(layer) < SortingLayers.IndexOf(World.FOREGROUND_SORTING_LAYER);

    public Sound? LightSound => lightSound;

    public Sound? HeavySound => heavySound;

    public float GetTopEdge() => ColliderHelper.GetTopEdge(Collider);

    public float GetBottomEdge() => ColliderHelper.GetBottomEdge(Collider);

    /// <summary>Returns the heights of both edges at one place. On furniture that the player has turned, they slope.</summary>
    public (float Bottom, float Top) GetEdgesAt(float x)
    {
        var toWorld = Object.RestToWorld;
        if (toWorld.M12 == 0 || Collider is not Box box) return (GetBottomEdge(), GetTopEdge());
        var slope = toWorld.M12 / toWorld.M11;
        var toEdge = MathF.Abs(toWorld.M22 - toWorld.M21 * slope) * box.Size.Y / 2;
        var bounds = box.RestBounds;
        var middle = bounds.Center.Y + (x - bounds.Center.X) * slope;
        return (Math.Clamp(middle - toEdge, bounds.Min.Y, bounds.Max.Y), Math.Clamp(middle + toEdge, bounds.Min.Y, bounds.Max.Y));
    }

    public float GetLeftEdge() => ColliderHelper.GetLeftEdge(Collider);

    public float GetRightEdge() => ColliderHelper.GetRightEdge(Collider);

    /// <summary>Whether the height of a position lies between the upper and the lower edge there.</summary>
    public bool ReachesTo(Vector2 position)
    {
        var (bottom, top) = GetEdgesAt(position.X);
        return position.Y >= bottom - Tolerances.Rounding && position.Y <= top + Tolerances.Rounding;
    }

    /// <summary>Whether an item with its foot at this position is held in front of the vessel or bath, and so has to land inside.</summary>
    public bool CatchesItemInFront(Vector2 foot) =>
        (isVessel || (isTub && foot.Y > FindAbove<Base>()?.GetBottomEdgeCoordinate))
            && foot.X >= GetLeftEdge() && foot.X <= GetRightEdge() && foot.Y < GetBottomEdge();

    /// <summary>Lets all items fall that lie on the surface or on anything attached to it.</summary>
    [Operation]
    public void UnparentAndDropAllObjects()
    {
        foreach (var draggable in Object.AllBelow<Draggable>())
        {
            if (draggable.Object == Object) continue;
            draggable.Object.SetParent(null);
            draggable.RemoveFromContainer(); // the container may be destroyed before the item lands
            draggable.Fall();
        }
    }

    /// <summary>Called when an item has landed here.</summary>
    internal virtual void OnItemLanded(Draggable item)
    {
        if (layer.Length > 0) item.Get<Base>()?.SetSortingLayer(layer);
        if (landingTriggers.Count == 0 || item.Get<Animator>() is not { } animator) return;
        foreach (var trigger in landingTriggers) animator.SetTrigger(trigger);
    }

    bool ICarriesItems.Carries(Vector2 place) => Collider.Bounds.Contains(place);

    IEnumerable<string> IContentChecked.FindFaults(bool isInScene)
    {
        if (Get<Collider>()?.Bounds.Size.Y < Tolerances.MinSurfaceHeight)
            yield return $"{Path} is too thin: items rest 0.1 below its upper edge, so it has to be higher than that";
        if (FindAbove<Draggable>() is { } carrier && FindAbove<Container>()?.Object.IsBelow(carrier.Object) != true)
        {
            yield return $"Items on {Path} are not saved with {carrier.Name}: "
                + "an item that can be carried needs a Container to hold others";
        }
    }

    protected override void OnStarted() => Object.Layer = LandingLayer;

    protected virtual int LandingLayer => World.SurfaceLayer;
}
