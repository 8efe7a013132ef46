using Engine.Objects;
using Game.App.Touch;
using Game.WorldModel.Hovering;
using Game.WorldModel.Snapping;

namespace Game.WorldModel;

/// <summary>Sees to it that things answer exactly as long as nothing is shut over them. A closed box in an open wardrobe stays closed.</summary>
public static class Covers
{
    /// <summary>Whether something keeps hands off this place: the object itself, or any around it.</summary>
    public static bool AreShutOver(SceneObject? place)
    {
        for (; place is not null; place = place.Parent)
            if (place.Get<ICover>() is { IsShut: true }) return true;
        return false;
    }

    /// <summary>Switches everything on a thing and below it on or off, as the covers around it stand.</summary>
    /// <param name="except">The cover's own object, which can always be used.</param>
    public static void Update(SceneObject thing, SceneObject? except = null)
    {
        foreach (var draggable in thing.AllBelow<Draggable>())
            if (draggable.Object != except) Switch(draggable, !AreShutOver(draggable.Object.Parent));
        foreach (var container in thing.AllBelow<Container>())
            if (container.Object != except) Switch(container, !AreShutOver(container.Object));
        foreach (var point in thing.AllBelow<HoverPoint>())
            if (point.Object != except) point.SetHoverInteractionIsActive(!AreShutOver(point.Object));
        foreach (var point in thing.AllBelow<SnapPoint>()) Switch(point, !AreShutOver(point.Object));
        foreach (var part in thing.AllBelow<ICovered>()) part.OnCoversChanged();
    }

    private static void Switch(Draggable draggable, bool on)
    {
        // What is still on its way down comes to rest first: its landing asks again.
        if (draggable.IsFalling || draggable.CurrentState == Draggable.State.Dropped) return;
        if (on) draggable.Stabilize(false);
        else draggable.DisableCollider();
        if (draggable.Get<Tappable>() is not { } tappable) return;
        if (on) tappable.Enable();
        else tappable.Disable();
    }

    private static void Switch(SnapPoint point, bool on)
    {
        if (on) point.EnableSnapping();
        else point.DisableSnapping();
    }

    private static void Switch(Container container, bool on)
    {
        if (on) container.EnableSurfaces();
        else container.DisableSurfaces();
    }
}
