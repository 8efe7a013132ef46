using Engine.Objects;

namespace Game.Characters.Meeting;

/// <summary>The few places of one kind that a scene has, in the order in which they came.</summary>
public sealed class NearbyPoints<T> where T : Component
{
    private readonly List<T> points = [];

    /// <summary>Takes in what the scene has already.</summary>
    public void AddAll()
    {
        points.RemoveGone();
        foreach (var point in Scenes.All<T>()) Add(point);
    }

    public void Add(T point)
    {
        if (!points.Contains(point)) points.Add(point);
    }

    public void Remove(T point) => points.Remove(point);

    /// <summary>The nearest one in reach; of equally near ones the first.</summary>
    /// <param name="reachSquared">How far each point reaches, squared; 0 leaves it out.</param>
    public T? FindNearest(SceneObject from, Func<T, float> reachSquared)
    {
        T? best = null;
        var bestDistance = float.PositiveInfinity;
        foreach (var point in points)
        {
            if (point.IsGone) continue;
            var way = from.Position - point.Object.Position;
            var distance = way.Flat().LengthSquared();
            if (distance < bestDistance && distance < reachSquared(point)) (best, bestDistance) = (point, distance);
        }
        return best;
    }
}
