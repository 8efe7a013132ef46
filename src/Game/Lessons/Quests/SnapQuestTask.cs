/*
 * Hands the base task the dispatcher's target-reached event, removes Draggable on finishing, and
 * holds back the news of completion for the length of a clip.
 */
using Engine.Objects;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Lessons.Quests;

/// <summary>This thing is to be put where it belongs. There it stays.</summary>
public sealed class SnapQuestTask : SnapTargetQuestTask
{
    [Setup] private AnimationClip? animationClip;

    protected override void Follow(SnapEventDispatcher dispatcher, Action<SnapPoint> happened, bool on)
    {
        if (on) dispatcher.OnTargetReachedEvent += happened;
        else dispatcher.OnTargetReachedEvent -= happened;
    }

    protected override void Finish()
    {
        base.Finish();
        Get<Draggable>()?.Destroy();
    }

    /// <summary>
    /// Complete has already set the state and run the completed interactions; only OnCompletedEvent
    /// waits here.
    /// </summary>
    protected override void OnDidCompleteTask(Action callback) => StartRoutine(TellAfterClip(callback));

    private IEnumerator<Wait> TellAfterClip(Action callback)
    {
        // Without a clip or a length there is no wait.
        if (animationClip?.Length is { } length) yield return Wait.Seconds(length);
        callback();
    }
}
