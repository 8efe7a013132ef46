using Engine.Objects;
using Game.App.Storing;
using Game.Guided;

namespace Game.PlaceTutorials.Progress;

/// <summary>Runs one list of interactions at the first call, and another one at all later calls, also after a restart.</summary>
public sealed class TutorialInteractionManager : Component
{
    [Setup] private TutorialManager.Tutorials interactionValue;
    [Setup] private InteractionList ifFirstInteraction = new();
    [Setup] private InteractionList ifNotFirstInteraction = new();

    [Operation]
    public void CheckForFirstInteraction()
    {
        if (TutorialSerializer.HasFinishedTutorial(interactionValue))
        {
            ifNotFirstInteraction.InvokeAll();
            return;
        }
        ifFirstInteraction.InvokeAll();
        TutorialSerializer.SaveTutorialCompleted(interactionValue);
    }
}
