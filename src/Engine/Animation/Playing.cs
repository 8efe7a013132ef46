using Engine.Objects;

namespace Engine.Animation;

/// <summary>Lets a routine wait for a clip, and never for ever.</summary>
public static class Playing
{
    /// <summary>
    /// Sets a trigger and lasts until the clips that it leads to have been played, an endless one once. It is over at once where there is no
    /// animator, where nobody takes the trigger, and where the animator is hidden; also when that happens on the way.
    /// </summary>
    public static Wait Play(this Animator? animator, string trigger)
    {
        animator?.SetTrigger(trigger);
        var since = Time.Frame;
        return Wait.While(() => animator?.IsPlaying(trigger, since) == true);
    }
}
