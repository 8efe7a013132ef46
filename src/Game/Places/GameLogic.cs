using System.Numerics;
using Engine;
using Engine.Animation;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Engine.Storage;
using Game.App.Audio;
using Game.App.Cameras;
using Game.App.Navigation;
using Game.App.Screens;
using Game.App.Services;
using Game.App.Storing;
using Game.App.Touch;
using Game.Behaviours.Furniture;
using Game.Behaviours.Supplies;
using Game.Characters;
using Game.GalleryClient;
using Game.Guided;
using Game.Guided.FirstVisits;
using Game.Kitchen.Collections;
using Game.Kitchen.Recipes;
using Game.Kitchen.Supplies;
using Game.Places.Saving;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;
using Game.WorldModel.Snapping;

namespace Game.Places;

/// <summary>Runs a place: restores its saved state, hides the loading screen, and saves during play and before the player leaves.</summary>
public sealed partial class GameLogic : Component
{
    /// <summary>Time in seconds for all items to come to rest before closed doors hide their contents.</summary>
    private const float SettlingTime = 0.5f;

    /// <summary>The time scale while the loading screen hides the place, so that items fall into place sooner.</summary>
    private const float LoadingTimeScale = 4;

    private static HashSet<string>? inGamePrefabs;

    [Setup] private RecipeBook recipeBook = null!;
    [Setup] private RecipesUnlocker? recipesUnlocker;
    [Setup] private CharInteractionsMap? characterInteractions;
    [Setup] private Canvas? canvas;
    [Setup] private LoadingScreen? loadingScreen;
    [Setup] private InputHandler inputHandler = null!;
    [Setup] private GameSerializer gameSerializer = null!;
    [Setup] private GameFabricator gameFabricator = null!;
    [Setup] private AudioPlayer? audioPlayer;
    [Setup] private List<FTUEInstruction> ftueInstructions = [];
    [Setup] private bool animateDraggablesOnLoad;
    [Setup] private string ftueCharacterName = "";
    [Setup] private LayerMask floorsLayer;
    [Setup] private LayerMask surfacesLayer;
    [Setup] private FTUE? initialFTUE;
    [Setup] private float timeScale = 1;
    [Setup] private float maxZ = 4;
    [Setup] private float minZ = -3;
    [Setup] private List<ScreenScroller> screenScrollers = [];
    [Setup] private MoveCameraToSceneDoor? moveToSceneDoor;
    [Setup] private RandomItemPickerList? randomItemPickerList;
    [Setup] private UnlockedItemsManager? unlockedItemsManager;
    [Setup] private TutorialManager? tutorialManager;
    [Setup] private IWallsAndFloor? bgPicker;

    private GameState gameState;
    private SceneType currentSceneType;
    private string currentSceneName = "";
    private Pan? pan;

    /// <summary>Raised when the place is complete, just before the loading screen is hidden.</summary>
    public static event Action? onLoadedEvent;

    public enum GameState { Initializing, Loading, Running }

    public enum SceneType { Normal, Serialized, DIY, Theme }

    public GameState CurrentState => gameState;

    /// <summary>All characters in this place.</summary>
    [Setup] public CharacterList? characterList { get; private set; }

    [Setup] public CharacterSpawner? characterSpawner { get; private set; }

    protected override void OnCreated()
    {
        UploadedObjectLibrary.Initialize();
        currentSceneType = GetSceneType(PlaceName.Current);
        currentSceneName = GetSaveName();
        canvas?.Enabled = false;
        inputHandler.EnableInputs = false;
        recipeBook.DisableCombine();
        audioPlayer?.MuteSFX();
        Draggable.shouldMuteOnStart = true;
        Draggable.shouldAnimateOnInitialDrop = animateDraggablesOnLoad;
        if (loadingScreen is not null)
        {
            loadingScreen.Object.Active = true;
            loadingScreen.Holds.Add(this);
            loadingScreen.OnHiddenEvent += OnLoadingScreenHidden;
        }
        MeasureWorld();
        RegisterEventHandlers();
        StartRoutine(LoadGame());
    }

    protected override void OnFrame() =>
        Time.Scale = World.IsBeingBuilt || World.Preparations.Any ? LoadingTimeScale * timeScale : timeScale;

    protected override void OnDestroyed()
    {
        Time.Scale = 1;
        World.IsBeingBuilt = false;
        loadingScreen?.OnHiddenEvent -= OnLoadingScreenHidden;
        initialFTUE?.OnCompletedEvent -= OnCompletedFTUE;
        Draggable.OnAnyDraggedStartEvent -= EnableScrollers;
        Draggable.OnAnyDraggedEndEvent -= DisableScrollers;
        InputHandler.OnTapStartSuperEvent -= OnFirstInteraction;
        Pan.OnBoundsUpdatedEvent -= OnBoundsUpdated;
        Foreground.PlaceButtons.Changed -= ShowInterface;
        UnsubscribeFromSaveEvents();
        recipesUnlocker?.Deinitialize();
    }

    private static SceneType GetSceneType(PlaceName place) => place switch
    {
        { IsSaved: false } => SceneType.Normal,
        { IsOwn: true } => SceneType.DIY,
        { IsTheme: true } => SceneType.Theme,
        _ => SceneType.Serialized,
    };

    /// <summary>Returns the name under which the place is saved. Own scenes are saved under the name the player gave them.</summary>
    private string GetSaveName() =>
        currentSceneType == SceneType.DIY && OwnScene.SaveName is { Length: > 0 } ownSceneName ? ownSceneName : Scenes.Active.Name;

    private void MeasureWorld()
    {
        pan = Camera.Main?.Get<Pan>();
        if (pan is null) return;
        pan.Initialize();
        World.Initialize(
            floorsLayer, surfacesLayer, new Vector3(pan.MinBoundsCurrent, 0), new Vector3(pan.MaxBoundsCurrent, 0),
            new Vector3(pan.MinBounds, minZ), new Vector3(pan.MaxBounds, maxZ));
    }

    private void RegisterEventHandlers()
    {
        initialFTUE?.OnCompletedEvent += OnCompletedFTUE;
        Draggable.OnAnyDraggedStartEvent += EnableScrollers;
        Draggable.OnAnyDraggedEndEvent += DisableScrollers;
        InputHandler.OnTapStartSuperEvent += OnFirstInteraction;
        Pan.OnBoundsUpdatedEvent += OnBoundsUpdated;
        Foreground.PlaceButtons.Changed += ShowInterface;
        SubscribeToSaveEvents();
    }

    private IEnumerator<Wait> LoadGame()
    {
        gameState = GameState.Loading;
        World.IsBeingBuilt = true;
        yield return Wait.Frame;
        recipeBook.InitializeRecipes();
        yield return Wait.While(() => recipeBook.IsInitializing); // also ends if the recipes couldn't be loaded
        unlockedItemsManager?.Initialize();
        yield return Wait.Until(() => unlockedItemsManager is not { FinishedSpawningObjects: false });
        recipesUnlocker?.Initialize();
        yield return Wait.Frame;
        characterInteractions?.Initialize();
        yield return Wait.Frame;
        DIYObjectLibrary.Instance?.Initialize();
        yield return Wait.While(static () => DIYObjectLibrary.Instance is { IsLoading: true });

        if (currentSceneType != SceneType.Normal) yield return StartRoutine(LoadFromFiles());
        SpawnAllDraggables();
        yield return Wait.Step;

        foreach (var point in Scenes.All<SnapPoint>()) point.Initialize();
        foreach (var character in CharacterList.AllCharacters)
        {
            if (character.IsDestroyed) continue;
            character.InitializeSnapPoints();
            character.SettleAfterLoading();
        }
        yield return Wait.Frame;
        yield return Wait.Seconds(SettlingTime);
        gameFabricator.RestoreDrawingOrder();
        // Has to come before the doors are closed, which hides items.
        foreach (var generator in Scenes.All<Generator>()) generator.Replenish();
        InitializeDoors();
        OnLoaded();
        yield return Wait.Frame; // lets the loading screen find out which pictures it has to wait for
        HideLoadingScreen();
    }

    private static void InitializeDoors()
    {
        foreach (var door in Scenes.All<Door>()) door.Initialize();
    }

    private IEnumerator<Wait> LoadFromFiles()
    {
        GameData? room = null;
        CharacterData? characters = null;
        gameSerializer.DeserializeCharacterData(data => characters = data);
        if (characters is not null) gameSerializer.RemoveUnknownLocations(characters);
        gameSerializer.DeserializeGameData(currentSceneName, data => room = data);
        if (room is null)
        {
            var isReset = false;
            gameSerializer.ResetData(currentSceneName, () => isReset = true);
            yield return Wait.Until(() => isReset);
            gameSerializer.DeserializeGameData(currentSceneName, data => room = data);
        }
        else if (currentSceneType != SceneType.DIY) // in own scenes, the player alone decides about the furniture
        {
            var additions = RestoreFiles.LoadAdditions(Scenes.Active.Name, room, characters?.characterToSceneMap?.Keys.ToArray() ?? []);
            yield return additions;
            foreach (var record in additions.Result ?? []) room.Add(record);
        }
        if (room is null)
        {
            // Nothing is built, so nothing overwrites the file, which may be readable again later.
            Log.Error("The save file is corrupt. The previous save file will be loaded.");
            yield break;
        }
        inGamePrefabs ??= recipeBook.inGamePrefabs;
        yield return gameFabricator.StartRoutine(gameFabricator.Fabricate(room, inGamePrefabs, characters));
        yield return Wait.Until(() => IsBuilt); // if building has failed, the fabricator opens the main menu after a while
        gameSerializer.UnresolvedRecords = gameFabricator.UnresolvedRecords;
        if (currentSceneType == SceneType.DIY) bgPicker?.Deserialize(room.diyBgSaveData);
        if (currentSceneType != SceneType.Serialized || currentSceneName != Settings.GetText(StorageKeys.LAST_SCENE_KEY)) yield break;
        pan?.UpdateBounds();
        pan?.ClampCameraPosition();
    }

    private void OnLoaded()
    {
        World.IsBeingBuilt = false;
        Time.Scale = timeScale;
        foreach (var shelves in Scenes.All<MovableShelves>()) shelves.Initialize();
        moveToSceneDoor?.Move();
        onLoadedEvent.Raise();
    }

    private void HideLoadingScreen()
    {
        if (loadingScreen is null)
        {
            OnLoadingScreenHidden();
            return;
        }
        loadingScreen.Holds.Remove(this);
        loadingScreen.AnimateHide();
    }

    private void OnLoadingScreenHidden()
    {
        tutorialManager?.Initialize();
        if (unlockedItemsManager is { ShowAfterTutorialIntroduction: false }) unlockedItemsManager.EnableBox();
        ShowInterface(Foreground.PlaceButtons.Any);
        // If another tutorial is running, the one for the first visit waits for the next visit.
        if (initialFTUE is { HasCompleted: false } && tutorialManager is not { IsBusy: true }) StartFirstVisitTutorial(initialFTUE);
        else EnablePlay();
        recipeBook.EnableCombine();
        randomItemPickerList?.Initialize();
        if (gameState != GameState.Running) StartRoutine(SaveRegularly());
        gameState = GameState.Running;
        AndroidPerformanceTunerManager.Instance?.OnSceneLoaded();
    }

    private void ShowInterface(bool isHidden) => canvas?.Enabled = !World.IsBeingBuilt && !isHidden;

    /// <summary>
    /// Starts the tutorial for the first visit, and disables input until it ends. If its character is missing, it waits for another visit.
    /// </summary>
    private void StartFirstVisitTutorial(FTUE ftue)
    {
        var characterAnimator = CharacterList.GetCharacterByName(ftueCharacterName)?.Get<Animator>();
        foreach (var instruction in ftueInstructions) instruction.animator = characterAnimator;
        if (!ftueInstructions.TrueForAll(static instruction => instruction.CanEnd))
        {
            EnablePlay();
            return;
        }
        inputHandler.EnableInputs = false;
        inputHandler.SetTapTimeout(ftue.TapTimeout);
        audioPlayer?.SetPreferredSFXMuteState();
        ftue.StartRunning();
    }

    private void OnCompletedFTUE()
    {
        inputHandler.ResetTapTimeout();
        EnablePlay();
    }

    private void EnablePlay()
    {
        inputHandler.EnableInputs = true;
        audioPlayer?.SetPreferredSFXMuteState();
    }

    /// <summary>Lets items that belong to the scene itself, and not to the save file, fall into place as well.</summary>
    private static void SpawnAllDraggables()
    {
        foreach (var draggable in Scenes.All<Draggable>())
            if (draggable.CurrentState == Draggable.State.Spawning) draggable.Spawned();
    }

    private void OnFirstInteraction(Hit hit)
    {
        Draggable.shouldMuteOnStart = false;
        Draggable.shouldAnimateOnInitialDrop = true;
        InputHandler.OnTapStartSuperEvent -= OnFirstInteraction;
    }

    private void EnableScrollers(Draggable target)
    {
        if (screenScrollers.Count == 0) Log.Error("Please wire up the ScreenScrollers to the GameLogic component.");
        foreach (var scroller in screenScrollers) scroller.EnableScroller(GetTargetPosition);

        // The position of a large item can be far from the finger, and would scroll the view too early or not at all.
        Vector3 GetTargetPosition()
        {
            // While input is disabled, the item doesn't follow the finger, and the view would scroll away from it.
            if (!inputHandler.EnableInputs) return Camera.Main!.Object.Position;
            if (target is { IsDestroyed: false, CanBeDragged: true })
                return new Vector3(inputHandler.CurrentTouchPosition, 0);
            DisableScrollers(target); // the drag was cancelled
            return default;
        }
    }

    private void DisableScrollers(Draggable target)
    {
        foreach (var scroller in screenScrollers) scroller.DisableScroller();
    }

    private void OnBoundsUpdated()
    {
        if (pan is not null) World.UpdateBoundsCurrent(new Vector3(pan.MinBoundsCurrent, 0), new Vector3(pan.MaxBoundsCurrent, 0));
    }
}
