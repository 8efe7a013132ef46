/*
 * Completes when the dispatcher reports that the item has reached its target, and then destroys
 * its Draggable.
 */
using Engine.Objects;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.PlaceTutorials.Quests;

/// <summary>The task to bring this item to its target. The player can't take it away again.</summary>
public sealed class SnapQuestTask : SnapTargetQuestTask
{
    [Setup] private AnimationClip? animationClip;

    protected override void AddOrRemoveHandler(SnapEventDispatcher dispatcher, Action<SnapPoint> handler, bool shouldAdd)
    {
        if (shouldAdd) dispatcher.OnTargetReachedEvent += handler;
        else dispatcher.OnTargetReachedEvent -= handler;
    }

    protected override void Finish()
    {
        base.Finish();
        Get<Draggable>()?.Destroy();
    }

    protected override void OnDidCompleteTask(Action callback) => StartRoutine(NotifyAfterClip(callback));

    private IEnumerator<Wait> NotifyAfterClip(Action callback)
    {
        // The task already counts as completed during this wait; only OnCompletedEvent, which lets
        // a quest move on, is held back. Without a clip length it is raised without waiting.
        if (animationClip?.Length is { } length) yield return Wait.Seconds(length);
        callback();
    }
}
