/*
 * Creates box colliders for the physics tests in one call and turns search results into names that
 * are easy to compare. The position is a world position even with a parent, because it is set
 * after the parent.
 */
using System.Numerics;
using Engine.Objects;
using Engine.Physics;

namespace Engine.Tests.Physics;

/// <summary>Adds boxes to the scene, and lists the names of those that a search has found.</summary>
internal static class Boxes
{
    public static Box Add(
        float x, float y, float width = 1, float height = 1, float z = 0, SceneObject? on = null, string name = "Box",
        bool isTrigger = false)
    {
        var thing = new SceneObject(name, on) { Position = new Vector3(x, y, z) };
        return thing.Add<Box>(box =>
        {
            box.Size = new Vector2(width, height);
            box.IsTrigger = isTrigger;
        });
    }

    /// <summary>
    /// Only the first count entries belong to the result; the rest of the buffer may be left over
    /// from an earlier search.
    /// </summary>
    public static string[] Names(this Span<Hit> hits, int count) => [.. hits[..count].ToArray().Select(hit => hit.Collider!.Name)];

    public static string[] Names(this Span<Collider> found, int count) => [.. found[..count].ToArray().Select(collider => collider.Name)];
}
