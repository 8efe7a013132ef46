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

// Saves before the player leaves, and regularly during play.
public sealed partial class GameLogic
{
    /// <summary>Seconds between two saves during play. About as much play is lost at most if the process is killed.</summary>
    private const float SaveInterval = 30;

    /// <summary>Seconds that a regular save waits for called characters to get their items.</summary>
    private const float SpawningTimeout = 5;

    [Setup] private SceneNavigator? exitSceneNavigator;
    [Setup] private List<SceneNavigator> sceneNavigators = [];

    private Routine? savingGame;
    private long lastDepartureFrame = -1;

    /// <summary>Raised when a save has been requested, before anything is written.</summary>
    public static event Action? OnGameSaveRequestedEvent;

    /// <summary>Whether the place was built completely. Otherwise there is nothing to save.</summary>
    internal bool IsBuilt => gameFabricator.state == GameFabricator.State.Done;

    /// <summary>Saves before returning.</summary>
    public void SaveGameInOneFrame()
    {
        if (!IsBuilt) return;
        // A save in progress may never get another frame.
        StopRoutine(savingGame);
        AnnounceSave();
        CharacterList.Clean();
        SaveFiles();
    }

    /// <summary>Saves in several steps, one per frame.</summary>
    public void SaveGameAsync()
    {
        if (IsBuilt && savingGame is not { IsDone: false }) savingGame = StartRoutine(ActuallySaveGameAsync());
    }

    private void SubscribeToSaveEvents()
    {
        if (exitSceneNavigator is not null && !sceneNavigators.Contains(exitSceneNavigator)) sceneNavigators.Add(exitSceneNavigator);
        foreach (var navigator in sceneNavigators) navigator.OnGoingToNavigateSceneEvent += OnSceneChange;
        SceneLoadDelegate.OnEnableEvent += OnSceneNavigatorEnabled;
        SceneNavigator.OnDepartureEvent += OnDeparture;
        CollectionRewardPopup.OnRewardChosenEvent += SaveDuringPlay;
        Host.Paused += SaveGameInOneFrame;
        Host.Resumed += SaveGameAsync;
        Host.Quitting += SaveGameInOneFrame;
    }

    private void UnsubscribeFromSaveEvents()
    {
        foreach (var navigator in sceneNavigators) navigator.OnGoingToNavigateSceneEvent -= OnSceneChange;
        SceneLoadDelegate.OnEnableEvent -= OnSceneNavigatorEnabled;
        SceneNavigator.OnDepartureEvent -= OnDeparture;
        CollectionRewardPopup.OnRewardChosenEvent -= SaveDuringPlay;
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

    /// <summary>Handles departures that don't use the place's own navigators, such as links.</summary>
    private void OnDeparture(SceneLoad load)
    {
        if (!load.IsAdded && lastDepartureFrame != Time.Frame) OnSceneChange();
    }

    private void OnSceneChange()
    {
        lastDepartureFrame = Time.Frame;
        inputHandler.EnableInputs = false;
        SaveGameInOneFrame();
    }

    /// <summary>Saves during play without <see cref="OnGameSaveRequestedEvent"/>, since nothing in progress has to be completed.</summary>
    internal void SaveDuringPlay()
    {
        if (!IsBuilt) return;
        CharacterList.Clean();
        SaveFiles();
        Settings.Flush();
    }

    /// <summary>Saves regularly as long as the game is played, but never during a touch, since a drag would stutter.</summary>
    private IEnumerator<Wait> SaveRegularly()
    {
        while (true)
        {
            yield return Wait.Until(static () => Pointer.IsDown);
            yield return Wait.RealSeconds(SaveInterval);
            yield return Wait.While(static () => Pointer.IsDown);
            // While a character is being called, the characters in its bags would be saved beside them.
            var deadline = Time.Real + SpawningTimeout;
            yield return Wait.While(() => Pointer.IsDown || (characterSpawner is { IsSpawning: true } && Time.Real < deadline));
            SaveDuringPlay();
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
        // Written separately, an item moved from a hand to the table could be missing from both files.
        DataFile.WriteTogether(() =>
        {
            gameSerializer.SaveSceneAsGameData(currentSceneName, bgPicker);
            gameSerializer.SaveCharacterData();
        });
    }
}
