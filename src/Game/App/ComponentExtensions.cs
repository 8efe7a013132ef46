using Engine.Objects;

namespace Game.App;

/// <summary>Extension methods for components: required neighbours, routines, and services that persist across scenes.</summary>
public static class ComponentExtensions
{
    /// <summary>Returns a component of the same object. Throws if content hasn't added it.</summary>
    public static T GetRequired<T>(this Component owner) where T : class =>
        owner.Get<T>() ?? throw new InvalidOperationException($"{owner.Path} needs a {typeof(T).Name} on the same object");

    /// <summary>
    /// Keeps a service across scenes, as the only one of its type. Returns false for a duplicate that a later scene contains.
    /// The duplicate is deactivated at once, so that no component below it starts, and destroyed.
    /// </summary>
    public static bool TryKeepAcrossScenes<T>(this T service, ref T? instance) where T : Component
    {
        if (instance.Alive() is not null)
        {
            service.Object.Active = false;
            service.Object.Destroy();
            return false;
        }
        instance = service;
        service.Object.KeepAcrossScenes();
        return true;
    }

    /// <summary>Calls <paramref name="onChanged"/> in every frame with the elapsed part of the duration, from 0 to 1.</summary>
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

    /// <summary>Stops a routine, if there is one, and sets the variable to null.</summary>
    public static void EnsureCoroutineStopped(this Component owner, ref Routine? routine)
    {
        owner.StopRoutine(routine);
        routine = null;
    }
}
