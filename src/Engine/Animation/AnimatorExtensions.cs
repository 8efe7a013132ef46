using Engine.Objects;

namespace Engine.Animation;

/// <summary>Lets a routine wait until a clip has ended.</summary>
public static class AnimatorExtensions
{
    /// <summary>
    /// Sets a trigger and waits until the clips to which it leads have been played, an endless one for one round.
    /// The wait also ends as soon as there is no animator, the animator is hidden, or no controller uses the trigger.
    /// </summary>
    public static Wait Play(this Animator? animator, string trigger)
    {
        animator?.SetTrigger(trigger);
        var since = Time.Frame;
        return Wait.While(() => animator?.IsPlaying(trigger, since) == true);
    }
}
