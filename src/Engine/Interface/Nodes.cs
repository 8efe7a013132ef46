using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;

namespace Engine.Interface;

/// <summary>Finds what lies under a finger.</summary>
internal static class Nodes
{
    /// <summary>The topmost node that is drawn at a pixel and doesn't let the finger through.</summary>
    public static SceneObject? At(Vector2 pixel)
    {
        if (Camera.Main is not { } camera) return null;
        var point = camera.ScreenToWorld(pixel);
        (Canvas Canvas, SceneObject Node)? top = null;
        foreach (var canvas in Canvas.All)
        {
            if (!canvas.IsApart || (top is { } above && canvas.IsBehind(above.Canvas))) continue;
            if (Topmost(canvas.Object, point) is { } node) top = (canvas, node);
        }
        return top?.Node;
    }

    /// <summary>The thing with the nearest collider at a place in the world.</summary>
    public static SceneObject? ColliderAt(Vector2 point)
    {
        if (Camera.Main is not { } camera) return null;
        Span<Hit> hits = new Hit[1];
        return Space.Look(new Vector3(point, camera.Object.Position.Z), hits) > 0 ? hits[0].Collider!.Object : null;
    }

    /// <summary>The nearest control, on a node or above it, that may be used.</summary>
    public static SceneObject? UsableControl(SceneObject node)
    {
        for (var at = node; at is not null; at = at.Parent)
            if (at.Get<Control>() is { IsUsable: true }) return at;
        return null;
    }

    private static SceneObject? Topmost(SceneObject node, Vector2 point)
    {
        if (!node.IsActive || node.Frame is not { } frame) return null;
        if (node.Get<Group>() is { Enabled: true, CatchesPointer: false }) return null;
        var inside = Vector2.Transform(point, node.FromWorld);
        if (node.Get<Clip>() is { Enabled: true } && !frame.Area.Contains(inside)) return null;
        for (var i = node.Children.Count - 1; i >= 0; i--)
        {
            var child = node.Children[i];
            if (child.Get<Canvas>() is { } own && (!own.Enabled || own.IsApart)) continue;
            if (Topmost(child, point) is { } found) return found;
        }
        return frame.Area.Contains(inside) && CatchesPointer(node) ? node : null;
    }

    private static bool CatchesPointer(SceneObject node)
    {
        foreach (var component in node.Components)
            if (component is ITouchable { CatchesPointer: true } && component.IsActiveAndEnabled) return true;
        return false;
    }
}
