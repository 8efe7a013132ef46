using Engine.Animation;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Storage;
using Game.App;
using Game.App.Navigation;
using Game.App.Storing;
using Game.App.Touch;
using Game.Guided;
using Game.Guided.FirstVisits;

namespace Game.Map.House;

// Unlocks the rooms on the plan and the places on the map with an animation. Each of the two is shown once per player.
public sealed partial class GrandmaHouseBlueprintButtonManager
{
    private const string UNLOCK = "unlock";
    private const string BUTTON_TO_SKIP = "ReadingRoomGrandmaMapButton"; // the room in which the first visit begins
    private const string DISPLAYED_MAP_SCENES_UNLOCK_ANIMATION = "displayed_map_scenes_unlock_animation";

    [Setup] private List<Animator> buttonAnimatorsList = [];
    [Setup] private SceneObject? closeButton;
    [Setup] private float unlockAnimationIntervals = 0.8f;
    [Setup] private float delayBeforePlayingUnlockingAnimations = 0.3f;
    [Setup] private float delayBeforeShowingSceneUnlockedIntroDialogues = 0.3f;
    [Setup] private IntroductionFTUE? sceneUnlockIntroDialogue;
    [Setup] private IntroductionFTUE? toTownButtonHighlight;
    [Setup] private List<Animator> mapButtonAnimatorList = [];
    [Setup] private TutorialHandler? mapScenesUnlockedMessage;
    [Setup] private List<Button> mapButtonsToDisableDuringUnlockFlow = [];
    [Setup] private List<SceneObject> objectsToDisableDuringMapFlow = [];

    private Routine? unlocking;

    /// <summary>Unlocks the other rooms when the player leaves the reading room for the first time.</summary>
    [Operation]
    public void InitializeUnlockAnimationsFlow()
    {
        if (Settings.GetFlag(StorageKeys.DISPLAYED_GRANDMABLUEPRINT_UNLOCK_ANIMATION) || unlocking is { IsDone: false }) return;
        closeButton.Show(false);
        foreach (var room in grandmaHouseBlueprintButtons) room.button.ShowLock(room.button.Name != BUTTON_TO_SKIP);
        SetRoomsInteractable(false);
        unlocking = StartRoutine(UnlockRooms());
    }

    /// <summary>
    /// Unlocks the places when the player sees the map for the first time.
    /// If they are out of view, for example after a link, this happens on a later visit.
    /// </summary>
    [Operation]
    public void InitializeMapScenesUnlockAnimationsFlow()
    {
        if (!Settings.GetFlag(DISPLAYED_MAP_SCENES_UNLOCK_ANIMATION) && mapButtonAnimatorList.Exists(IsInView))
            StartRoutine(UnlockPlaces());
    }

    private static bool IsInView(Animator animator) => Camera.Main is { } camera && camera.View.Contains(animator.Object.Position.Flat());

    private IEnumerator<Wait> UnlockRooms()
    {
        toTownSign.Interactable = false;
        yield return StartRoutine(PlayUnlockAnimations(buttonAnimatorsList, StorageKeys.DISPLAYED_GRANDMABLUEPRINT_UNLOCK_ANIMATION));
        toTownSign.Interactable = true;
        if (sceneUnlockIntroDialogue is null) SetRoomsInteractable(true);
        else
        {
            IntroductionFTUE.OnIntroductionFinishedEvent += ShowToTownMapHighlightDialogue;
            sceneUnlockIntroDialogue.Initialize();
        }
    }

    /// <summary>
    /// Explains the sign to the town. Pressing the sign continues the dialogue, so that the first press already leads there.
    /// </summary>
    private void ShowToTownMapHighlightDialogue()
    {
        IntroductionFTUE.OnIntroductionFinishedEvent -= ShowToTownMapHighlightDialogue;
        SetRoomsInteractable(true);
        toTownButtonHighlight?.Initialize(toTownSign);
    }

    private IEnumerator<Wait> UnlockPlaces()
    {
        ShowMapLocks(true);
        SetMapEnabled(false);
        InputHandler.CameraMotions.Add(this);
        try
        {
            yield return Wait.While(static () => LoadingScreen.IsAnyShown);
            yield return StartRoutine(PlayUnlockAnimations(mapButtonAnimatorList, DISPLAYED_MAP_SCENES_UNLOCK_ANIMATION));
        }
        finally
        {
            InputHandler.CameraMotions.Remove(this);
            SetMapEnabled(true);
        }
        // The player may have opened the album or another page meanwhile.
        if (Scenes.First<HandleScrollableMap>() is { } map) yield return Wait.Until(() => mapButtonAnimatorList.Exists(map.IsShowing));
        mapScenesUnlockedMessage.Alive()?.TriggerTutorial();
    }

    private IEnumerator<Wait> PlayUnlockAnimations(List<Animator> animators, string storedFlag)
    {
        yield return Wait.Seconds(delayBeforePlayingUnlockingAnimations);
        foreach (var animator in animators)
        {
            yield return Wait.Seconds(unlockAnimationIntervals);
            animator.SetTrigger(UNLOCK);
        }
        yield return Wait.Seconds(unlockAnimationIntervals);
        Settings.SetFlag(storedFlag, true);
        yield return Wait.Seconds(delayBeforeShowingSceneUnlockedIntroDialogues);
    }

    /// <summary>Ends the animation when the plan is closed. If all locks have been opened already, it isn't shown again.</summary>
    private void StopUnlocking()
    {
        StopRoutine(unlocking);
        CancelDialogues();
        if (!Settings.GetFlag(StorageKeys.DISPLAYED_GRANDMABLUEPRINT_UNLOCK_ANIMATION)) return;
        foreach (var room in grandmaHouseBlueprintButtons) room.button.ShowLock(false);
        SetRoomsInteractable(true);
    }

    private void CancelDialogues()
    {
        IntroductionFTUE.OnIntroductionFinishedEvent -= ShowToTownMapHighlightDialogue;
        sceneUnlockIntroDialogue.Alive()?.Cancel();
        toTownButtonHighlight.Alive()?.Cancel();
    }

    private void ShowMapLocks(bool isOn)
    {
        foreach (var animator in mapButtonAnimatorList) animator.Get<FtueVisualsManager>()?.SetGameObjectsActiveState(isOn);
    }

    private void SetMapEnabled(bool isOn)
    {
        foreach (var button in mapButtonsToDisableDuringUnlockFlow)
            if (!button.IsDestroyed) button.Enabled = isOn;
        foreach (var part in objectsToDisableDuringMapFlow) part.Show(isOn);
    }
}
