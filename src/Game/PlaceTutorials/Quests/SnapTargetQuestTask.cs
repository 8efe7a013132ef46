using Game.WorldModel.Snapping;

namespace Game.PlaceTutorials.Quests;

/// <summary>A task at a snap target. The target appears when the task is asked for.</summary>
public abstract class SnapTargetQuestTask : QuestTask
{
    private SnapEventDispatcher? snapEventDispatcher;
    private bool isListening;

    protected override void OnCreated()
    {
        snapEventDispatcher = Get<SnapEventDispatcher>();
        Listen(true);
        if (!CanCompleteAnytime) snapEventDispatcher?.DisableTarget();
    }

    protected override void OnDestroyed() => Listen(false);

    public override void Instruct()
    {
        base.Instruct();
        if (!CanCompleteAnytime) snapEventDispatcher?.EnableTarget();
    }

    public override void ResetTask()
    {
        base.ResetTask();
        Listen(true);
    }

    /// <summary>Adds or removes the handler of the event that completes this task.</summary>
    protected abstract void AddOrRemoveHandler(SnapEventDispatcher dispatcher, Action<SnapPoint> handler, bool shouldAdd);

    protected virtual void Finish() => Complete(Object);

    private void OnTaskEvent(SnapPoint point)
    {
        if (!CanComplete) return;
        Listen(false);
        Finish();
    }

    private void Listen(bool on)
    {
        if (snapEventDispatcher is null || on == isListening) return;
        isListening = on;
        AddOrRemoveHandler(snapEventDispatcher, OnTaskEvent, on);
    }
}
