using Engine;
using Engine.Objects;

namespace Game.Diy.AugmentedReality;

/// <summary>On screens that depend on augmented reality: does one thing where the device can do it, and another where it can't or nobody knows yet.</summary>
public sealed class ARAvailabilityCheck : Component
{
    [Setup] private InteractionList onSupported = new();
    [Setup] private InteractionList onUnsupported = new();

    protected override void OnEnabled()
    {
        var state = ARAvailabilityInitializer.Service.State;
        if (state is ARState.None or ARState.CheckingAvailability) ARAvailabilityInitializer.Service.StateChanged += OnARSessionStateChanged;
        Execute(state);
    }

    protected override void OnDisabled() => ARAvailabilityInitializer.Service.StateChanged -= OnARSessionStateChanged;

    public void Execute(ARState state)
    {
        Log.Info($"AR Check: {state}");
        (state > ARState.CheckingAvailability ? onSupported : onUnsupported).InvokeAll();
    }

    private void OnARSessionStateChanged(ARState state)
    {
        ARAvailabilityInitializer.Service.StateChanged -= OnARSessionStateChanged;
        Execute(state);
    }
}
