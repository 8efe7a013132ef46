using Engine.Objects;

namespace Game.Characters.Meeting;

/// <summary>Collects the components of one kind in a scene, and finds the nearest.</summary>
public sealed class NearbyPoints<T> where T : Component
{
    private readonly List<T> points = [];

    /// <summary>Adds all components that the scene already has.</summary>
    public void AddAll()
    {
        points.RemoveDestroyed();
        foreach (var point in Scenes.All<T>()) Add(point);
    }

    public void Add(T point)
    {
        if (!points.Contains(point)) points.Add(point);
    }

    public void Remove(T point) => points.Remove(point);

    /// <summary>Returns the nearest component within reach, null if there is none. Of equally near ones, the first is returned.</summary>
    /// <param name="reachSquared">Returns the squared reach of a component, 0 to leave it out.</param>
    public T? FindNearest(SceneObject from, Func<T, float> reachSquared)
    {
        T? best = null;
        var bestDistance = float.PositiveInfinity;
        foreach (var point in points)
        {
            if (point.IsDestroyed) continue;
            var difference = from.Position - point.Object.Position;
            var distance = difference.Flat().LengthSquared();
            if (distance < bestDistance && distance < reachSquared(point))
            {
                best = point;
                bestDistance = distance;
            }
        }
        return best;
    }
}
