using Engine.Objects;

namespace Game.App;

/// <summary>Shorthands for routines.</summary>
public static class ComponentExtensions
{
    /// <summary>Calls back in every frame with how much of the time has passed: 0 first, 1 last.</summary>
    public static Routine CreateAnimationRoutine(this Component owner, float duration, Action<float> onChanged, Action? onCompleted = null)
    {
        return owner.StartRoutine(Animate());

        IEnumerator<Wait> Animate()
        {
            for (var elapsed = 0f; elapsed <= duration; elapsed += Time.Delta)
            {
                onChanged(duration > 0 ? elapsed / duration : 0);
                yield return Wait.Frame;
            }
            onChanged(1);
            onCompleted?.Invoke();
        }
    }

    /// <summary>Stops a routine that may be running, and forgets it.</summary>
    public static void EnsureCoroutineStopped(this Component owner, ref Routine? routine)
    {
        owner.StopRoutine(routine);
        routine = null;
    }
}
