using Engine.Input;
using Engine.Objects;
using Game.App.Navigation;

namespace Game.App.Screens;

/// <summary>
/// Ensures that lessons and presents don't run at the same time. Each one waits until all before it are done, no finger is down
/// and no loading screen is visible. A component that is hidden or destroyed gives up its turn by itself.
/// </summary>
public static class AttentionQueue
{
    private const float CheckInterval = 0.1f; // seconds between two checks

    private static readonly List<Component> waiting = [];
    private static readonly HoldCounter speaking = new();

    public static bool IsTaken => speaking.Any;

    /// <summary>Waits for the component's turn. Yield the result in a routine.</summary>
    /// <param name="isReady">A further condition that has to be met at the same time.</param>
    public static Routine WaitForTurn(Component who, Func<bool>? isReady = null) => who.StartRoutine(WaitFor(who, isReady));

    /// <summary>Ends the component's turn, or stops waiting for it.</summary>
    public static void Release(Component who)
    {
        waiting.Remove(who);
        speaking.Remove(who);
    }

    private static IEnumerator<Wait> WaitFor(Component who, Func<bool>? isReady)
    {
        waiting.Add(who);
        try
        {
            while (waiting.Contains(who))
            {
                if (waiting[0] == who && !speaking.Any && !Pointer.IsDown && !LoadingScreen.IsAnyShown && isReady?.Invoke() != false)
                {
                    speaking.Add(who);
                    yield break;
                }
                yield return Wait.Seconds(CheckInterval);
            }
        }
        finally { waiting.Remove(who); }
    }
}
