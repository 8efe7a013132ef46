using Engine;
using Engine.Objects;

namespace Game.Kitchen.Supplies;

/// <summary>Chooses random items, and raises events when a countdown may start and when it has ended.</summary>
public sealed class RandomItemPicker : Component
{
    [Setup] private RandomItems randomItemData = null!;

    private List<ItemBoxData> itemBox = [];
    private Action? startListeners;
    private bool hasBegun;

    public static event Action<RandomItemPicker>? OnEnabledEvent;

    /// <summary>
    /// Raised when the place is ready and the countdown may start. Later subscribers, such as new furniture, are called at once.
    /// </summary>
    public event Action? onStartEvent
    {
        add
        {
            startListeners += value;
            if (hasBegun) value.Raise();
        }
        remove => startListeners -= value;
    }

    public event Action? onTriggeredEvent;

    protected override void OnCreated() =>
        itemBox = [.. randomItemData.dataArray.Select(static row => new ItemBoxData(row.Items, row.Weight))];

    protected override void OnEnabled() => OnEnabledEvent.Raise(this);

    [Operation]
    public void StartTimer()
    {
        hasBegun = true;
        startListeners.Raise();
    }

    /// <summary>Handles the end of the countdown.</summary>
    [Operation]
    public void Trigger() => onTriggeredEvent.Raise();

    /// <summary>Chooses a weight at random, and then one of the items with this weight: they share its probability.</summary>
    public ItemBoxData PickRandomItem()
    {
        if (itemBox.Count == 0)
        {
            Log.Error($"{Name}: the list of random items is empty");
            return new ItemBoxData("", 0);
        }
        var weight = PickWeight();
        var candidates = itemBox.FindAll(item => item.weight == weight);
        // If no weight is positive, all items have the same probability.
        if (candidates.Count == 0) candidates = itemBox;
        return candidates[GameRandom.Shared.Next(candidates.Count)];
    }

    private int PickWeight()
    {
        var totalWeight = itemBox.Sum(static item => item.weight);
        var remaining = GameRandom.Shared.Next(1, Math.Max(totalWeight, 2));
        foreach (var item in itemBox)
        {
            remaining -= item.weight;
            if (remaining <= 0) return item.weight;
        }
        return -1;
    }
}
