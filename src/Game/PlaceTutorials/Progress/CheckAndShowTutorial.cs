/*
 * Looks up the birthday introduction one frame after being enabled and keeps it, so that
 * ShowTutorial can start it when the saved progress lies between the two birthday parts.
 */
using Engine.Objects;
using Game.App.Storing;
using Game.Guided;
using Game.Kitchen.FullScreen;

namespace Game.PlaceTutorials.Progress;

/// <summary>Starts <see cref="BirthdayCardIntroduction"/> when the player closes the birthday card.</summary>
public sealed class CheckAndShowTutorial : Component
{
    private BirthdayCardIntroduction? birthdayCardIntroduction;

    protected override void OnEnabled() => StartRoutine(FindIntroduction());

    [Operation]
    public void ShowTutorial()
    {
        BirthdayCardTrigger.wasBirthdayCardOpened = false;
        // With only BirthdayCardOpened saved the flow starts; with neither or both saved the view
        // is just dismissed.
        if (TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.BirthdayCardOpened)
            && !TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.BirthdayPartTwo))
            birthdayCardIntroduction.Alive()?.StartBirthdayFlow();
        FullScreenInteractionCoordinator.Dismiss();
    }

    private IEnumerator<Wait> FindIntroduction()
    {
        yield return Wait.Frame;
        birthdayCardIntroduction = Scenes.First<BirthdayCardIntroduction>();
    }
}
