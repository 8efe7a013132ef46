using Analytics;
using Engine.Objects;
using Game.App.Storing;
using Game.Guided;
using Game.Places;

namespace Game.PlaceTutorials;

/// <summary>Saves that the birthday card was opened. Once the player has read it, it is removed on the next visit.</summary>
public sealed class BirthdayCardTrigger : Component
{
    [Setup] private CustomAnalyticsEvent? customAnalyticsEvent;

    /// <summary>Whether the card is open.</summary>
    public static bool wasBirthdayCardOpened { get; set; }

    protected override void OnCreated()
    {
        if (TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.BirthdayPartOne)) GameLogic.onLoadedEvent += DestroyCard;
    }

    protected override void OnDestroyed() => GameLogic.onLoadedEvent -= DestroyCard;

    [Operation]
    public void OnBirthdayCardOpened()
    {
        wasBirthdayCardOpened = true;
        if (TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.BirthdayCardOpened)) return;
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.BirthdayCardOpened);
        customAnalyticsEvent?.LogEvent();
    }

    private void DestroyCard()
    {
        GameLogic.onLoadedEvent -= DestroyCard;
        Object.Destroy();
    }
}
