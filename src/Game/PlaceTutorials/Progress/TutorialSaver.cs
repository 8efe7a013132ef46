using Engine.Objects;
using Game.App.Storing;
using Game.Guided;

namespace Game.PlaceTutorials.Progress;

/// <summary>Saves that the player knows how to start playing.</summary>
public sealed class TutorialSaver : Component
{
    [Operation]
    public void SaveTutorial() => TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.FirstPlay);
}
