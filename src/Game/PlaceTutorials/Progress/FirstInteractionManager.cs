using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;
using Game.Guided;

namespace Game.PlaceTutorials.Progress;

/// <summary>Saves that the player has found a button without help, so that no tutorial explains it.</summary>
public sealed class FirstInteractionManager : Component
{
    [Setup] private TriggerType trigger;
    [Setup] private TutorialManager.Tutorials tutorial;
    [Setup] private string storedSettingKey = "";
    [Setup] private bool checkOnStart;
    [Setup] private InteractionList ifFirstTimeInteraction = new();
    [Setup] private InteractionList ifNotFirstTimeInteraction = new();

    public enum TriggerType { Tutorial, StoredSettingKey }

    /// <summary>Whether a tutorial asks for the next press, which then isn't saved as the player's own discovery.</summary>
    public bool skipFirstInteractionEvent { get; set; }

    private bool IsFirstTime =>
        trigger == TriggerType.Tutorial ? !TutorialSerializer.HasFinishedTutorial(tutorial) : !Settings.GetFlag(storedSettingKey);

    protected override void OnStarted()
    {
        if (checkOnStart) CheckForFirstTimeInteraction();
    }

    [Operation]
    public void CheckForFirstTimeInteraction()
    {
        if (skipFirstInteractionEvent || !IsFirstTime)
        {
            ifNotFirstTimeInteraction.InvokeAll();
            return;
        }
        ifFirstTimeInteraction.InvokeAll();
        if (trigger == TriggerType.Tutorial) TutorialSerializer.SaveTutorialCompleted(tutorial);
        else Settings.SetFlag(storedSettingKey, true);
    }
}
