using Engine.Input;
using Engine.Objects;
using Game.App.Navigation;

namespace Game.App.Screens;

/// <summary>
/// Ensures that tutorials and presents don't run at the same time. Each one waits until all before it are done, no finger is down
/// and no loading screen is visible. A component that is hidden or destroyed loses its turn.
/// </summary>
public static class AttentionQueue
{
    private const float CheckInterval = 0.1f; // seconds between two checks

    private static readonly List<Component> waiting = [];
    private static readonly HoldCounter active = new();

    public static bool IsTaken => active.Any;

    /// <summary>Whether a finger is down, or goes down in the next frame because it replaces one that only rested on the screen.</summary>
    private static bool IsTouched => Pointer.IsDown || Pointer.WasCancelled;

    /// <summary>Waits for the component's turn. Yield the result in a routine.</summary>
    /// <param name="isReady">A further condition that has to be met at the same time.</param>
    public static Routine WaitForTurn(Component component, Func<bool>? isReady = null) =>
        component.StartRoutine(WaitAndTakeTurn(component, isReady));

    /// <summary>Ends the component's turn, or stops waiting for it.</summary>
    public static void Release(Component component)
    {
        waiting.Remove(component);
        active.Remove(component);
    }

    private static IEnumerator<Wait> WaitAndTakeTurn(Component component, Func<bool>? isReady)
    {
        waiting.Add(component);
        try
        {
            while (waiting.Contains(component))
            {
                if (waiting[0] == component && !active.Any && !IsTouched && !LoadingScreen.IsAnyShown && isReady?.Invoke() != false)
                {
                    active.Add(component);
                    yield break;
                }
                yield return Wait.Seconds(CheckInterval);
            }
        }
        finally { waiting.Remove(component); }
    }
}
