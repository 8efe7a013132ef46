/*
 * Switches a plot on the map between empty and built, and keeps the choice in Settings under a key
 * made from the house's name. When the scene data arrives, OnRemoteSceneDataLoaded derives that
 * name and calls SetState, which shows either the plus button and empty plot or the building. The
 * first press goes to Build, which stores the flag, redraws and may start the delayed tutorial.
 * Later presses tell DIYSceneCoordinator which house is meant and go on to the base class. Without
 * sceneData a press does nothing.
 */
using Engine.Objects;
using Engine.Storage;
using Game.App.Navigation;
using Game.App.Storing;
using Game.Guided;
using Game.UserScenes;

namespace Game.Map;

/// <summary>A plot on the map. The first press builds an own house there; later ones open it.</summary>
public sealed class DIYHouseButton : MapButton
{
    private const string IS_PRESENT_STORAGE_KEY_FORMAT = "DiyHousePresent:{scene-name}";
    private const string PLAYER_NAME_KEY_FORMAT = "DiyHousePlayerName:{scene-name}";
    private const string HOUSE_NAME_TEXT = "{player-name}'s House";

    [Setup] private string sceneName = "";
    [Setup] private SceneNavigator sceneNavigator = null!;
    [Setup] private SceneObject plusButton = null!;
    [Setup] private SceneObject emptyPlot = null!;
    [Setup] private SceneObject building = null!;
    [Setup] private SceneObject? board;
    [Setup] private Trellum.UI.TextTemplate? boardText;
    [Setup] private InteractionList onUnlock = new();
    [Setup] private TutorialHandler? tutorialHandler; // explains the first house after it was built
    [Setup] private float tutorialDelay = 1.5f;

    private bool wasVisitSuggested; // by the tutorial that starts after the house was built

    private bool IsBuilt
    {
        get => Settings.GetFlag(GetKey(IS_PRESENT_STORAGE_KEY_FORMAT, sceneName));
        set => Settings.SetFlag(GetKey(IS_PRESENT_STORAGE_KEY_FORMAT, sceneName), value);
    }

    /// <summary>
    /// Empty while no name is stored. DIYHouseNameSetter writes it under the same key, so both must
    /// use the same sceneName.
    /// </summary>
    private string PlayerName => Settings.GetText(GetPlayerNameKey(sceneName));

    public override bool IsConfirmed => wasVisitSuggested && !isComingNext;

    private bool HasToBeDownloaded => sceneData is not null && !RemoteScenesList.IsOnDevice(sceneData);

    protected override void OnCreated()
    {
        base.OnCreated();
        button?.OnClick += OnButtonPressed;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (sceneData is not null) SetState();
    }

    protected override void OnDestroyed()
    {
        button?.OnClick -= OnButtonPressed;
        base.OnDestroyed();
    }

    public override void OnButtonPressed()
    {
        if (sceneData is null) return;
        if (isComingNext) base.OnButtonPressed();
        else if (!IsBuilt) Build();
        else
        {
            // The coordinator learns which house is meant before the base class handles the press.
            DIYSceneCoordinator.SetCurrentDIYSceneName(sceneName, isDiyHouse: true);
            base.OnButtonPressed();
            if (PlayerName != "")
            {
                sceneDownloadConfirmationOverlay?.OverrideHeading(
                    HOUSE_NAME_TEXT.Replace("{player-name}", PlayerName, StringComparison.Ordinal));
            }
        }
    }

    protected override void OnRemoteSceneDataLoaded(Load<RemoteSceneData> load)
    {
        base.OnRemoteSceneDataLoaded(load);
        if (IsDestroyed || sceneData is null) return;
        // The scene list may have closed the place after the house was built.
        if (!isOffline && remoteScenesList?.IsComingSoonMapScene(sceneData) == true) LockAsComingSoon();
        // The settings keys use this name from here on, so it must be assigned before SetState
        // reads IsBuilt and PlayerName.
        sceneName = new PlaceName(sceneData.sceneName).HouseName;
        sceneNavigator.nextScene = sceneData.sceneName;
        SetState();
    }

    protected override void ApplyUnlockedSkin()
    {
        base.ApplyUnlockedSkin();
        ShowDownloadButton();
    }

    /// <summary>Returns the setting that contains the name of a house's owner.</summary>
    internal static string GetPlayerNameKey(string sceneName) => GetKey(PLAYER_NAME_KEY_FORMAT, sceneName);

    /// <summary>
    /// For a house named Cabin the first format gives DiyHousePresent:Cabin. A changed format would
    /// no longer find what players have already stored.
    /// </summary>
    private static string GetKey(string format, string sceneName) => format.Replace("{scene-name}", sceneName, StringComparison.Ordinal);

    private void SetState()
    {
        // A place that is coming next, or whose button is off, shows neither plot nor building.
        // Otherwise IsBuilt decides which one shows.
        var canBeEntered = !isComingNext && button is { Interactable: true };
        plusButton.Active = emptyPlot.Active = canBeEntered && !IsBuilt;
        building.Active = canBeEntered && IsBuilt;
        board?.Active = building.Active;
        if (!building.Active) return;
        if (PlayerName != "") boardText?.Reset().Replace("{name}", PlayerName);
        ShowDownloadButton();
    }

    private void Build()
    {
        IsBuilt = true;
        // Has to come before the routine, which turns the button off: SetState would then hide
        // both plot and building.
        SetState();
        onUnlock.InvokeAll();
        if (tutorialHandler.Alive() is { } tutorial) StartRoutine(ExplainWhenBuilt(tutorial));
    }

    /// <summary>Starts the tutorial once the building animation has ended. The house can't be opened before that.</summary>
    private IEnumerator<Wait> ExplainWhenBuilt(TutorialHandler tutorial)
    {
        button?.Interactable = false;
        // The finally block turns the button on again even if the enumerator is disposed during
        // the wait.
        try { yield return Wait.Seconds(tutorialDelay); }
        finally { button.Alive()?.Interactable = true; }
        // The player may have opened the album or another page meanwhile.
        if (FindAbove<HandleScrollableMap>() is { } map) yield return Wait.Until(() => map.IsShowing(this));
        // Asked before the tutorial is triggered, so the answer tells whether it was still
        // unfinished at that moment.
        wasVisitSuggested = !TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.DiyHouseMap);
        tutorial.Alive()?.TriggerTutorial();
    }

    private void ShowDownloadButton() => displayDownloadButton?.Active = IsBuilt && HasToBeDownloaded;
}
