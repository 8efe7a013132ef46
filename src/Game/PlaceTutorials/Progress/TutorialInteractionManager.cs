using Engine.Objects;
using Game.App.Storing;
using Game.Guided;

namespace Game.PlaceTutorials.Progress;

/// <summary>Runs one list of interactions when it is first called in a player's life, and another one from then on.</summary>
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
