using Game.WorldModel.Snapping;

namespace Game.PlaceTutorials.Quests;

/// <summary>The task to take this item from its place.</summary>
public sealed class UnsnapQuestTask : SnapTargetQuestTask
{
    protected override void Follow(SnapEventDispatcher dispatcher, Action<SnapPoint> handler, bool on)
    {
        if (on) dispatcher.OnTargetUnsnappedEvent += handler;
        else dispatcher.OnTargetUnsnappedEvent -= handler;
    }
}
