using Analytics;
using Engine.Audio;
using Engine.Interface;
using Engine.Objects;
using Game.App.Audio;
using Game.App.Storing;
using static Game.Guided.TutorialManager;
using Overlay = Trellum.UI.Overlay;

namespace Game.Diy.AugmentedReality;

/// <summary>Welcomes whoever looks at the own room through the game: each time with a warning, and the first time with a few words, before there is a way back.</summary>
public sealed class TriggerARScene : Component
{
    [Setup] private SceneObject? warningObject;
    [Setup] private Overlay? warningOverlay;
    [Setup] private Overlay? finalWarningOverlay; // the words wait until it is dismissed
    [Setup] private SceneObject Tutorial = null!;
    [Setup] private Label tutorialText = null!;
    [Setup] private Button nextButton = null!;
    [Setup] private List<DialogueInfo> dialogues = [];
    [Setup] private SFXPlayer? dialoguePlayer;
    [Setup] private SceneObject backButton = null!;
    [Setup] private CustomAnalyticsEvent arTutorialAnalyticsEvent = null!;

    private int next; // of the lines

    protected override void OnStarted()
    {
        var isKnown = TutorialSerializer.HasFinishedTutorial(Tutorials.ARScene);
        (backButton.Active, Tutorial.Active) = (isKnown, false);
        if (warningObject is not null && warningOverlay is not null)
        {
            warningObject.Active = true;
            warningOverlay.Show();
        }
        if (isKnown) return;
        if (finalWarningOverlay is null) ShowTutorial();
        else finalWarningOverlay.OnDismissedEvent += ShowTutorial;
    }

    public void ShowTutorial()
    {
        finalWarningOverlay?.OnDismissedEvent -= ShowTutorial;
        (backButton.Active, Tutorial.Active, next) = (false, true, 0);
        nextButton.OnClick += ShowDialogue;
        ShowDialogue();
    }

    /// <summary>The next line, or the end.</summary>
    public void ShowDialogue()
    {
        dialoguePlayer?.Stop();
        if (next == dialogues.Count)
        {
            TurnOnAR();
            return;
        }
        var line = dialogues[next++];
        tutorialText.Text = line.text;
        if (line.voClip is not null) dialoguePlayer?.PlaySFX(line.voClip);
    }

    /// <summary>All is said, once and for all.</summary>
    public void TurnOnAR()
    {
        nextButton.OnClick -= ShowDialogue;
        TutorialSerializer.SaveTutorialCompleted(Tutorials.ARScene);
        (backButton.Active, Tutorial.Active) = (true, false);
        arTutorialAnalyticsEvent.LogEvent();
    }

    /// <summary>A line, and the voice that says it.</summary>
    public sealed class DialogueInfo
    {
        [Setup] public string text { get; private set; } = "";
        [Setup] public Sound? voClip { get; private set; }
    }
}
