using Engine.Objects;
using Game.App.Storing;
using Game.Guided;

namespace Game.Lessons.Gates;

/// <summary>The player has found out how to begin.</summary>
public sealed class TutorialSaver : Component
{
    [Operation]
    public void SaveTutorial() => TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.FirstPlay);
}
