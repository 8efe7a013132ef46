/*
 * Gathers each picker that announces itself through the static event, then starts them together in
 * Initialize and later ones on arrival.
 */
using Engine.Objects;

namespace Game.Kitchen.Supplies;

/// <summary>Delays all countdowns until the place is visible.</summary>
public sealed class RandomItemPickerList : Component
{
    private readonly HashSet<RandomItemPicker> randomItemPickers = [];
    private bool hasInitialized;

    protected override void OnCreated() => RandomItemPicker.OnEnabledEvent += Add;

    protected override void OnDestroyed() => RandomItemPicker.OnEnabledEvent -= Add;

    public void Initialize()
    {
        // Pickers never leave the set, so some may be gone by now.
        foreach (var picker in randomItemPickers) picker.Alive()?.StartTimer();
        hasInitialized = true;
    }

    private void Add(RandomItemPicker picker)
    {
        randomItemPickers.Add(picker);
        // A known picker that is enabled again also gets here, and raises its start event once
        // more.
        if (hasInitialized) picker.StartTimer();
    }
}
