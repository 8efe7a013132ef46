using Engine.Objects;
using Game.App.Touch;
using Game.WorldModel.Hovering;
using Game.WorldModel.Snapping;

namespace Game.WorldModel;

/// <summary>
/// Makes items usable or unusable when a cover, such as a door, opens or closes.
/// An item in a closed box stays unusable in an open wardrobe.
/// </summary>
public static class Covers
{
    /// <summary>Whether the object itself or one of its ancestors is a closed <see cref="ICover"/>.</summary>
    public static bool IsCovered(SceneObject? node)
    {
        for (; node is not null; node = node.Parent)
            if (node.Get<ICover>() is { IsClosed: true }) return true;
        return false;
    }

    /// <summary>Makes an object and everything below it usable or unusable, depending on the covers around them.</summary>
    /// <param name="except">The cover's own object, which always stays usable.</param>
    public static void Update(SceneObject root, SceneObject? except = null)
    {
        foreach (var draggable in root.AllBelow<Draggable>())
            if (draggable.Object != except) SetEnabled(draggable, !IsCovered(draggable.Object.Parent));
        foreach (var container in root.AllBelow<Container>())
            if (container.Object != except) SetEnabled(container, !IsCovered(container.Object));
        foreach (var point in root.AllBelow<HoverPoint>())
            if (point.Object != except) point.SetHoverInteractionIsActive(!IsCovered(point.Object));
        foreach (var point in root.AllBelow<SnapPoint>()) point.IsCovered = IsCovered(point.Object);
        foreach (var part in root.AllBelow<ICovered>()) part.OnCoversChanged();
    }

    private static void SetEnabled(Draggable draggable, bool on)
    {
        // A falling item has to land first; its landing updates it again.
        if (draggable.IsFalling || draggable.CurrentState == Draggable.State.Dropped) return;
        if (on) draggable.Stabilize(false);
        else draggable.DisableCollider();
        if (draggable.Get<Tappable>() is not { } tappable) return;
        if (on) tappable.Enable();
        else tappable.Disable();
    }

    private static void SetEnabled(Container container, bool on)
    {
        if (on) container.EnableSurfaces();
        else container.DisableSurfaces();
    }
}
