using Analytics;
using Engine.Audio;
using Engine.Interface;
using Engine.Objects;
using Game.App.Audio;
using Game.App.Storing;
using static Game.Guided.TutorialManager;
using Overlay = Trellum.UI.Overlay;

namespace Game.Diy.AugmentedReality;

/// <summary>Shows a warning in the augmented reality scene, and on the first visit an introduction that can't be skipped.</summary>
public sealed class TriggerARScene : Component
{
    [Setup] private SceneObject? warningObject;
    [Setup] private Overlay? warningOverlay;
    [Setup] private Overlay? finalWarningOverlay; // the introduction waits until it is dismissed
    [Setup] private SceneObject Tutorial = null!;
    [Setup] private Label tutorialText = null!;
    [Setup] private Button nextButton = null!;
    [Setup] private List<DialogueInfo> dialogues = [];
    [Setup] private SFXPlayer? dialoguePlayer;
    [Setup] private SceneObject backButton = null!;
    [Setup] private CustomAnalyticsEvent arTutorialAnalyticsEvent = null!;

    private int nextLineIndex;

    protected override void OnStarted()
    {
        var isCompleted = TutorialSerializer.HasFinishedTutorial(Tutorials.ARScene);
        backButton.Active = isCompleted;
        Tutorial.Active = false;
        if (warningObject is not null && warningOverlay is not null)
        {
            warningObject.Active = true;
            warningOverlay.Show();
        }
        if (isCompleted) return;
        if (finalWarningOverlay is null) ShowTutorial();
        else finalWarningOverlay.OnDismissedEvent += ShowTutorial;
    }

    public void ShowTutorial()
    {
        finalWarningOverlay?.OnDismissedEvent -= ShowTutorial;
        backButton.Active = false;
        Tutorial.Active = true;
        nextLineIndex = 0;
        nextButton.OnClick += ShowDialogue;
        ShowDialogue();
    }

    /// <summary>Shows the next line of the introduction, or ends it after the last one.</summary>
    public void ShowDialogue()
    {
        dialoguePlayer?.Stop();
        if (nextLineIndex == dialogues.Count)
        {
            TurnOnAR();
            return;
        }
        var line = dialogues[nextLineIndex++];
        tutorialText.Text = line.text;
        if (line.voClip is not null) dialoguePlayer?.PlaySFX(line.voClip);
    }

    /// <summary>Ends the introduction, and saves that it was completed.</summary>
    public void TurnOnAR()
    {
        nextButton.OnClick -= ShowDialogue;
        TutorialSerializer.SaveTutorialCompleted(Tutorials.ARScene);
        backButton.Active = true;
        Tutorial.Active = false;
        arTutorialAnalyticsEvent.LogEvent();
    }

    /// <summary>A line of text and its recording.</summary>
    public sealed class DialogueInfo
    {
        [Setup] public string text { get; private set; } = "";
        [Setup] public Sound? voClip { get; private set; }
    }
}
