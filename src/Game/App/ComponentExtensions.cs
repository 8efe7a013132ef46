using Engine.Objects;

namespace Game.App;

/// <summary>Shorthands for components: neighbours, routines, and services that last as long as the game.</summary>
public static class ComponentExtensions
{
    /// <summary>The component of this kind that content has to put beside it.</summary>
    public static T Need<T>(this Component owner) where T : class =>
        owner.Get<T>() ?? throw new InvalidOperationException($"{owner.Path} needs {typeof(T).Name} beside it");

    /// <summary>
    /// Lets a service outlast its scene, as the only one of its kind. Answers whether it may stay: the copy that a later scene brings is
    /// destroyed, and the first one goes on. The copy falls asleep at once, so that nobody below it ever wakes.
    /// </summary>
    public static bool TryOutlastScenes<T>(this T service, ref T? only) where T : Component
    {
        if (only.Alive() is not null)
        {
            service.Object.Active = false;
            service.Object.Destroy();
            return false;
        }
        only = service;
        service.Object.KeepAcrossScenes();
        return true;
    }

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
