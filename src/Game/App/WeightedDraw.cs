using Engine.Objects;

namespace Game.App;

/// <summary>Chooses items at random by their weights.</summary>
internal static class WeightedDraw
{
    /// <summary>Chooses each item with a probability in proportion to its weight. Returns null if all weights are 0.</summary>
    public static T? Choose<T>(IReadOnlyList<T> items, Func<T, double> getWeight) where T : class
    {
        var remaining = GameRandom.Shared.NextDouble() * items.Sum(getWeight);
        foreach (var item in items)
        {
            remaining -= getWeight(item);
            if (remaining < 0) return item;
        }
        return null;
    }

    /// <summary>
    /// Chooses a weight, and then one of the items with this weight: they share its probability.
    /// The highest number is never drawn, so the last item is never chosen if it is the only one with weight 1.
    /// If no weight is positive, all items have the same probability.
    /// </summary>
    public static T ChooseWeightFirst<T>(IReadOnlyList<T> items, Func<T, int> getWeight)
    {
        var totalWeight = items.Sum(getWeight);
        var remaining = GameRandom.Shared.Next(1, Math.Max(2, totalWeight));
        var candidates = items;
        foreach (var weight in items.Select(getWeight))
        {
            remaining -= weight;
            if (remaining > 0) continue;
            candidates = [.. items.Where(item => getWeight(item) == weight)];
            break;
        }
        return candidates[GameRandom.Shared.Next(candidates.Count)];
    }
}
