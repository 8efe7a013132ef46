using Engine;
using Engine.Objects;
using Game.App;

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

    public ItemBoxData PickRandomItem()
    {
        if (itemBox.Count > 0) return WeightedDraw.ChooseWeightFirst(itemBox, static item => item.weight);
        Log.Error($"{Name}: the list of random items is empty");
        return new ItemBoxData("", 0);
    }
}
