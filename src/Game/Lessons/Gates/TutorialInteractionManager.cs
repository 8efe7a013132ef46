using Engine.Objects;
using Game.App.Storing;
using Game.Guided;

namespace Game.Lessons.Gates;

/// <summary>Does something the first time in a player's life, and something else from then on.</summary>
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
