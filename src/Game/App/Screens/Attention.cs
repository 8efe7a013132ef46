using Engine.Input;
using Engine.Objects;
using Game.App.Navigation;

namespace Game.App.Screens;

/// <summary>
/// A child listens to one at a time. Lessons and presents ask for its attention, and begin when all before them are done, no finger is down and the curtain is open.
/// Who is hidden or gone loses it by itself.
/// </summary>
public static class Attention
{
    private const float Patience = 0.1f; // seconds until the next look whether it is free

    private static readonly List<Component> waiting = [];
    private static readonly Holds speaking = new();

    public static bool IsTaken => speaking.Any;

    /// <summary>Wait for it in a routine.</summary>
    /// <param name="isReady">What else has to be so at the same moment.</param>
    public static Routine For(Component who, Func<bool>? isReady = null) => who.StartRoutine(WaitFor(who, isReady));

    /// <summary>Also for who still waits for it.</summary>
    public static void GiveUp(Component who)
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
                yield return Wait.Seconds(Patience);
            }
        }
        finally { waiting.Remove(who); }
    }
}
