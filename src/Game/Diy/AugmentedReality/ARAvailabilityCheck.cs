using Engine;
using Engine.Objects;

namespace Game.Diy.AugmentedReality;

/// <summary>
/// Runs one of two lists of interactions, depending on whether the device supports augmented reality.
/// Until that is known, it counts as unsupported.
/// </summary>
public sealed class ARAvailabilityCheck : Component
{
    [Setup] private InteractionList onSupported = new();
    [Setup] private InteractionList onUnsupported = new();

    protected override void OnEnabled()
    {
        var state = ARAvailabilityInitializer.Service.State;
        if (state is ARState.None or ARState.CheckingAvailability)
            ARAvailabilityInitializer.Service.StateChanged += OnARSessionStateChanged;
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
