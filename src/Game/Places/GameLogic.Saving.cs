using Engine.Input;
using Engine.Objects;
using Engine.Platform;
using Engine.Storage;
using Game.App.Navigation;
using Game.App.Storing;
using Game.Characters;
using Game.Kitchen.Rewards;
using Game.Places.Saving;

namespace Game.Places;

// Saving, whenever the player may be about to go, and now and then while she plays.
public sealed partial class GameLogic
{
    /// <summary>A game that is killed says no goodbye. What was done in the seconds before is all that it may cost.</summary>
    private const float TimeBetweenSaves = 30;

    [Setup] private SceneNavigator? exitSceneNavigator;
    [Setup] private List<SceneNavigator> sceneNavigators = [];

    private Routine? savingGame;
    private long lastGoodbye = -1;

    /// <summary>A save begins; nothing has been written yet.</summary>
    public static event Action? OnGameSaveRequestedEvent;

    /// <summary>Before that, and where it couldn't be built, there is nothing to save.</summary>
    internal bool IsBuilt => gameFabricator.state == GameFabricator.State.Done;

    /// <summary>Saves now, within the call.</summary>
    public void SaveGameInOneFrame()
    {
        if (!IsBuilt) return;
        // There may be no next frame for a save that is under way.
        StopRoutine(savingGame);
        AnnounceSave();
        CharacterList.Clean();
        SaveFiles();
    }

    /// <summary>The same, one step a frame.</summary>
    public void SaveGameAsync()
    {
        if (IsBuilt && savingGame is not { IsDone: false }) savingGame = StartRoutine(ActuallySaveGameAsync());
    }

    private void WaitForSaves()
    {
        if (exitSceneNavigator is not null && !sceneNavigators.Contains(exitSceneNavigator)) sceneNavigators.Add(exitSceneNavigator);
        foreach (var navigator in sceneNavigators) navigator.OnGoingToNavigateSceneEvent += OnSceneChange;
        SceneLoadDelegate.OnEnableEvent += OnSceneNavigatorEnabled;
        SceneNavigator.OnDepartureEvent += OnDeparture;
        CollectionRewardPopup.OnRewardChosenEvent += SaveInPassing;
        Host.Paused += SaveGameInOneFrame;
        Host.Resumed += SaveGameAsync;
        Host.Quitting += SaveGameInOneFrame;
    }

    private void StopWaitingForSaves()
    {
        foreach (var navigator in sceneNavigators) navigator.OnGoingToNavigateSceneEvent -= OnSceneChange;
        SceneLoadDelegate.OnEnableEvent -= OnSceneNavigatorEnabled;
        SceneNavigator.OnDepartureEvent -= OnDeparture;
        CollectionRewardPopup.OnRewardChosenEvent -= SaveInPassing;
        Host.Paused -= SaveGameInOneFrame;
        Host.Resumed -= SaveGameAsync;
        Host.Quitting -= SaveGameInOneFrame;
    }

    private static void AnnounceSave()
    {
        foreach (var popup in Scenes.All<CollectionRewardPopup>()) popup.SpawnRewards();
        OnGameSaveRequestedEvent.Raise();
    }

    private void OnSceneNavigatorEnabled(SceneNavigator navigator)
    {
        if (sceneNavigators.Contains(navigator)) return;
        sceneNavigators.Add(navigator);
        navigator.OnGoingToNavigateSceneEvent += OnSceneChange;
    }

    /// <summary>A link leads away without any of the place's own doors.</summary>
    private void OnDeparture(SceneLoad load)
    {
        if (!load.IsAdded && lastGoodbye != Time.Frame) OnSceneChange();
    }

    private void OnSceneChange()
    {
        lastGoodbye = Time.Frame;
        inputHandler.EnableInputs = false;
        SaveGameInOneFrame();
    }

    /// <summary>Saves while the player goes on: nobody leaves, so nothing has to be brought to an end for it.</summary>
    internal void SaveInPassing()
    {
        if (!IsBuilt) return;
        CharacterList.Clean();
        SaveFiles();
        Settings.Flush();
    }

    /// <summary>A frame that comes late is only noticed under a moving finger.</summary>
    private IEnumerator<Wait> SaveNowAndThen()
    {
        while (true)
        {
            yield return Wait.Until(static () => Pointer.IsDown);
            yield return Wait.RealSeconds(TimeBetweenSaves);
            yield return Wait.While(static () => Pointer.IsDown);
            SaveInPassing();
        }
    }

    private IEnumerator<Wait> ActuallySaveGameAsync()
    {
        yield return Wait.Frame;
        AnnounceSave();
        yield return Wait.Frame;
        CharacterList.Clean();
        yield return Wait.Frame;
        SaveFiles();
    }

    private void SaveFiles()
    {
        if (currentSceneType == SceneType.Normal) return;
        if (currentSceneType == SceneType.Serialized) Settings.SetText(StorageKeys.LAST_SCENE_KEY, currentSceneName);
        if (gameState != GameState.Running) return;
        // Apart, a cup that goes from a hand to the table could be lost between the two.
        DataFile.WriteTogether(() =>
        {
            gameSerializer.SaveSceneAsGameData(currentSceneName, bgPicker);
            gameSerializer.SaveCharacterData();
        });
    }
}
