/*
 * Finds the scene's BirthdayCardIntroduction a frame after being enabled, and ShowTutorial starts
 * its flow only between the two birthday tutorials, then dismisses the full screen view.
 */
using Engine.Objects;
using Game.App.Storing;
using Game.Guided;
using Game.Kitchen.FullScreen;

namespace Game.Lessons.Gates;

/// <summary>In the view of the open birthday card: whoever closes it is shown what can be done now.</summary>
public sealed class CheckAndShowTutorial : Component
{
    /// <summary>
    /// Null until the first lookup has run; each enabling looks again.
    /// </summary>
    private BirthdayCardIntroduction? birthdayCardIntroduction;

    protected override void OnEnabled() => StartRoutine(FindIntroduction());

    [Operation]
    public void ShowTutorial()
    {
        BirthdayCardTrigger.wasBirthdayCardOpened = false;
        // With no living introduction nothing starts, yet the view is still dismissed.
        if (TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.BirthdayCardOpened) && !TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.BirthdayPartTwo))
            birthdayCardIntroduction.Alive()?.StartBirthdayFlow();
        FullScreenInteractionCoordinator.Dismiss();
    }

    private IEnumerator<Wait> FindIntroduction()
    {
        yield return Wait.Frame;
        birthdayCardIntroduction = Scenes.First<BirthdayCardIntroduction>();
    }
}
