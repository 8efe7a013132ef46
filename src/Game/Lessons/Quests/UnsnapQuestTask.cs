using Game.WorldModel.Snapping;

namespace Game.Lessons.Quests;

/// <summary>This thing is to be taken from its place.</summary>
public sealed class UnsnapQuestTask : SnapTargetQuestTask
{
    protected override void Follow(SnapEventDispatcher dispatcher, Action<SnapPoint> happened, bool on)
    {
        if (on) dispatcher.OnTargetUnsnappedEvent += happened;
        else dispatcher.OnTargetUnsnappedEvent -= happened;
    }
}
