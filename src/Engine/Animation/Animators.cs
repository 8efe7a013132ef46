using Engine.Content;
using Engine.Objects;

namespace Engine.Animation;

/// <summary>Advances all animators once a frame, after the routines.</summary>
internal static class Animators
{
    private static readonly List<Animator?> playing = [];
    private static readonly List<(Animator Animator, Node Call)> calls = [];
    private static int advancedCount;

    public static void Advance()
    {
        playing.RemoveAll(static animator => animator is null);
        advancedCount = 0;
        AdvanceFrom(Time.Delta);
    }

    /// <summary>
    /// Applies the triggers that were set since, and the first pose of animators that were enabled since, before they are drawn.
    /// </summary>
    public static void ApplyChanges()
    {
        for (var i = 0; i < playing.Count && i < advancedCount; i++)
            if (playing[i] is { HasNewTriggers: true } animator) Advance(animator, 0);
        AdvanceFrom(0);
    }

    public static void Add(Animator animator) => playing.Add(animator);

    public static void Remove(Animator animator) => playing[playing.IndexOf(animator)] = null;

    /// <summary>Queues a call until all animators have moved, so that it can't change a clip that is just being played.</summary>
    public static void QueueCall(Animator animator, Node call) => calls.Add((animator, call));

    private static void AdvanceFrom(float seconds)
    {
        for (; advancedCount < playing.Count; advancedCount++)
        {
            if (playing[advancedCount] is { } animator) Advance(animator, seconds);
        }
        for (var i = 0; i < calls.Count; i++)
            if (calls[i].Animator.IsActiveAndEnabled) calls[i].Animator.Call(calls[i].Call);
        calls.Clear();
    }

    private static void Advance(Animator animator, float seconds)
    {
        try { animator.Advance(seconds); }
        catch (Exception failure) { Log.Failure(animator.Path, failure); }
    }
}
