/*
 * Teaches the player one button: a canvas is hidden, the button is highlighted while a dialogue
 * plays, and the tutorial is saved as completed once learned. OnCreated removes the lesson if that
 * was saved earlier. Otherwise Introduce prepares the screen and Leave restores it, while
 * OnLearned leads to FinishAndSaveTutorial, which can also be invoked as an operation.
 */
using Analytics;
using Engine.Animation;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Storing;
using Game.Guided.Talking;
using Game.Kitchen.Collections;

namespace Game.Guided.Lessons;

/// <summary>Introduces one button, which shines while the guides speak of it. Then the player tries it, step by step.</summary>
public sealed class TutorialIntroduction : Lesson
{
    private const string PulseTrigger = "pulse";
    private const string IdleTrigger = "idle";

    [Setup] private Dialogue introductionDialogues = null!;
    [Setup] private Button buttonToHighlight = null!;
    [Setup] private CollectionItemAsset? itemToUnlock;
    [Setup] private CustomAnalyticsEvent? customAnalyticsEvent;
    [Setup] private SceneObject? outlineButton;
    [Setup] private SceneObject? canvasToDisable;

    protected override void OnCreated()
    {
        if (!TutorialSerializer.HasFinishedTutorial(Tutorial)) return;
        outlineButton.Alive()?.Destroy();
        Destroy();
    }

    [Operation]
    public void FinishAndSaveTutorial()
    {
        itemToUnlock?.Unlock();
        TutorialSerializer.SaveTutorialCompleted(Tutorial);
        customAnalyticsEvent?.LogEvent();
        // The base version is called directly, since the override in this class would lead back
        // here without end.
        base.OnLearned();
    }

    protected override IEnumerator<Wait> Introduce()
    {
        canvasToDisable.Show(false);
        Highlight(true);
        yield return StartRoutine(Say(introductionDialogues));
        Highlight(false);
    }

    protected override void OnLearned() => FinishAndSaveTutorial();

    /// <summary>
    /// Ends the highlight again in case Introduce didn't reach its last step, and shows the canvas,
    /// which Introduce only hides.
    /// </summary>
    protected override void Leave()
    {
        Highlight(false);
        canvasToDisable.Show(true);
        base.Leave();
    }

    private void Highlight(bool on)
    {
        if (buttonToHighlight.Alive() is not { } button) return;
        Spotlight.PointAt(on ? button.Object : null, dims: false);
        button.Get<TutorialHighLighter>()?.SetNotificationDotActive(on);
        button.Get<Animator>()?.SetTrigger(on ? PulseTrigger : IdleTrigger);
    }
}
