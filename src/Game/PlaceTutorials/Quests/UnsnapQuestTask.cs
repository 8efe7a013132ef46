using Game.WorldModel.Snapping;

namespace Game.PlaceTutorials.Quests;

/// <summary>The task to take this item from its place.</summary>
public sealed class UnsnapQuestTask : SnapTargetQuestTask
{
    protected override void AddOrRemoveHandler(SnapEventDispatcher dispatcher, Action<SnapPoint> handler, bool shouldAdd)
    {
        if (shouldAdd) dispatcher.OnTargetUnsnappedEvent += handler;
        else dispatcher.OnTargetUnsnappedEvent -= handler;
    }
}
