using Engine;
using Engine.Objects;

namespace Game.Kitchen.Supplies;

/// <summary>Draws things by chance, and passes on when a countdown may begin and when it has run out.</summary>
public sealed class RandomItemPicker : Component
{
    [Setup] private RandomItems randomItemData = null!;

    private List<ItemBoxData> itemBox = [];
    private Action? startListeners;
    private bool hasBegun;

    public static event Action<RandomItemPicker>? OnEnabledEvent;

    /// <summary>The place is ready: the countdown may begin. Furniture that is new in it listens a moment too late, and hears it all the same.</summary>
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

    protected override void OnCreated() => itemBox = [.. randomItemData.dataArray.Select(static row => new ItemBoxData(row.Items, row.Weight))];

    protected override void OnEnabled() => OnEnabledEvent.Raise(this);

    [Operation]
    public void StartTimer()
    {
        hasBegun = true;
        startListeners.Raise();
    }

    /// <summary>The countdown has run out.</summary>
    [Operation]
    public void Trigger() => onTriggeredEvent.Raise();

    /// <summary>First a weight is drawn, then one of all the things that have it: they share its chance.</summary>
    public ItemBoxData PickRandomItem()
    {
        if (itemBox.Count == 0)
        {
            Log.Error($"{Name}: there is nothing to pick from");
            return new ItemBoxData("", 0);
        }
        var weight = PickWeight();
        var candidates = itemBox.FindAll(item => item.weight == weight);
        // Without a single weight above nought all are alike.
        if (candidates.Count == 0) candidates = itemBox;
        return candidates[Chance.Dice.Next(candidates.Count)];
    }

    private int PickWeight()
    {
        var totalWeight = itemBox.Sum(static item => item.weight);
        var left = Chance.Dice.Next(1, Math.Max(totalWeight, 2));
        foreach (var item in itemBox)
        {
            left -= item.weight;
            if (left <= 0) return item.weight;
        }
        return -1;
    }
}
