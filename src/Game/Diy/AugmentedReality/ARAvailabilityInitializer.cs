/*
 * Runs the availability check of the shared Service in a routine and then removes its own object.
 * A change of state reported by the Service removes it too, so whichever comes first ends it.
 */
using Engine;
using Engine.Objects;

namespace Game.Diy.AugmentedReality;

/// <summary>Checks once, when the game starts, whether the device supports augmented reality. Its object is destroyed afterwards.</summary>
public sealed class ARAvailabilityInitializer : Component
{
    private static ARAvailabilityInitializer? instance;

    public static IAugmentedReality Service { get; set; } = new DesktopAugmentedReality();

    protected override void OnEnabled()
    {
        // The static reference is not cleared on destruction, so Alive filters out an instance
        // that is already gone. Only a second living one gives way.
        if (instance.Alive() is { } other && other != this)
        {
            Object.Destroy();
            return;
        }
        instance = this;
        // Lets the check continue when the scene changes before it is done.
        Object.KeepAcrossScenes();
        Service.StateChanged += OnArSessionStateChanged;
        StartRoutine(CheckAvailability());
    }

    protected override void OnDisabled() => Service.StateChanged -= OnArSessionStateChanged;

    private IEnumerator<Wait> CheckAvailability()
    {
        // A state that is already known skips the check and goes straight to the cleanup.
        if (Service.State is ARState.None or ARState.CheckingAvailability) yield return Loads.Follow(Check(), isLong: true);
        Log.Info($"AR Initializer completed: {Service.State}");
        Object.Destroy();

        static async Task<ARState> Check()
        {
            await Service.CheckAvailability();
            return Service.State;
        }
    }

    private void OnArSessionStateChanged(ARState state) => Object.Destroy();
}
