using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;

namespace Engine.Interface;

/// <summary>Finds the interface nodes and the objects with colliders that the pointer touches.</summary>
public static class HitTest
{
    /// <summary>Whether another node would catch the pointer in the middle of an object, or the object isn't drawn at all.</summary>
    /// <param name="middle">The middle of the object in the world.</param>
    /// <param name="ignored">A node that is ignored, together with everything on it.</param>
    public static bool IsCovered(SceneObject thing, Vector2 middle, SceneObject ignored)
    {
        var drawn = Renderer.DrawingOrder;
        for (var i = drawn.Count - 1; i >= 0; i--)
        {
            if (drawn[i].Object.IsBelow(thing)) return false;
            if (drawn[i] is ITouchable { CatchesPointer: true } && !drawn[i].Object.IsBelow(ignored) && IsAt(drawn[i], middle)) return true;
        }
        return true;
    }

    /// <summary>Returns the topmost node at a pixel that catches the pointer, or null.</summary>
    internal static SceneObject? FindNode(Vector2 pixel)
    {
        if (Camera.Main is not { } camera) return null;
        var point = camera.ScreenToWorld(pixel);
        var drawn = Renderer.DrawingOrder;
        for (var i = drawn.Count - 1; i >= 0; i--)
            if (drawn[i] is ITouchable { CatchesPointer: true } && IsAt(drawn[i], point)) return drawn[i].Object;
        return null;
    }

    /// <summary>Returns the object with the nearest collider at a point in the world, or null.</summary>
    internal static SceneObject? FindWorldObject(Vector2 point)
    {
        if (Camera.Main is not { } camera) return null;
        Span<Hit> hits = new Hit[1];
        return Space.FindAt(new Vector3(point, camera.Object.Position.Z), hits) > 0 ? hits[0].Collider!.Object : null;
    }

    /// <summary>Returns the nearest object with a usable control: the node or one of its ancestors. Null if there is none.</summary>
    internal static SceneObject? FindUsableControl(SceneObject node)
    {
        for (var at = node; at is not null; at = at.Parent)
            if (at.Get<Control>() is { IsUsable: true }) return at;
        return null;
    }

    private static bool IsAt(Drawable part, Vector2 point)
    {
        if (!part.LocalBounds.Contains(Vector2.Transform(point, part.Object.FromWorld)) || part.Clip?.Shows(point) == false) return false;
        for (var group = part.FindAbove<Group>(); group is not null; group = group.Object.Parent?.FindAbove<Group>())
            if (group is { Enabled: true, CatchesPointer: false }) return false;
        return true;
    }
}
