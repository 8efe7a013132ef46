using Analytics;
using Engine.Drawing;
using Engine.Objects;
using Game.App.Cameras;
using Game.App.Screens;
using Game.App.Services;
using Game.App.Storing;
using Game.App.Touch;
using Game.Kitchen.Collections;

namespace Game.Guided;

/// <summary>
/// Runs the tutorials of a place, each until it has been completed once. The world and the camera are blocked meanwhile.
/// </summary>
public sealed class TutorialManager : Component
{
    private const float EditTutorialDelay = 0.2f;
    private const float StarsDelay = 1;

    private static readonly List<Tutorials> mainTutorials =
        [Tutorials.AppleDIY, Tutorials.NewCake, Tutorials.NewOutline, Tutorials.NewBall, Tutorials.NewApple];

    [Setup] private List<ChunkData> diyTutorialDataList = [];
    [Setup] private string introductionTutorialName = "";
    [Setup] private Tutorials sectionTutorial = Tutorials.empty;
    [Setup] private Tutorials starsTutorial = Tutorials.Stars;
    [Setup] private string starsTutorialName = "";
    [Setup] private string showEditSceneTutorialName = "";
    [Setup] private List<Tappable> tappables = [];

    private readonly Dictionary<string, TutorialHandler> tutorialsMap = [];
    private readonly Dictionary<Tutorials, CollectionItemAsset> itemsToUnlockMap = [];
    private readonly Dictionary<Tutorials, CustomAnalyticsEvent> analyticsEventMap = [];
    private TutorialHandler? runningTutorial;
    private Routine? startRoutine;
    private Routine? starsRoutine; // starts the tutorial about stars after a delay
    private int completedCount; // tutorials completed during this visit

    /// <summary>All tutorials. The names are used in stored settings.</summary>
    public enum Tutorials
    {
        Introduction = 0,
        IntroductionScene = 1,
        Ball = 2,
        Apple = 3,
        Single = 4,
        Outline = 5,
        Wallpaper = 6,
        Balloon = 7,
        Bunting = 8,
        Table = 9,
        Chair = 10,
        ShowEditScene = 11,
        Cake = 12,
        Sandwiches = 13,
        Gifts = 14,
        CharacterPicker = 15,
        EndDIYScene = 16,
        FirstPlay = 17,
        SecondPlay = 18,
        ThirdPlay = 19,
        OpeningMessage = 20,
        Placement = 21,
        Sun = 22,
        BirthdayScene = 23,
        PicnicScene = 24,
        PicnicIntroduction = 25,
        BirthdayIntroduction = 26,
        Stars = 27,
        PicnicExit = 28,
        UploadingMessage = 29,
        BirthdayPartOne = 30,
        BirthdayPartTwo = 31,
        BirthdayCardOpened = 32,
        CameraIntroduction = 33,
        empty = 34,
        ARScene = 35,
        OnlineHighlight = 36,
        BirthdayPartThree = 37,
        CreateMenuFirstTimeInteraction = 38,
        Racket = 39,
        AppleDIY = 40,
        NewCake = 41,
        NewOutline = 42,
        NewBall = 43,
        NewApple = 44,
        FirstPlacementInteraction = 45,
        FirstDIYInteraction = 46,
        DIYOutline = 47,
        DIYApple = 48,
        DIYBall = 49,
        FirstTimeEnableNotificationIOS = 50,
        FirstTimeMainIntroduction = 51,
        DiyHouseMap = 52,
        DiyHouseIntroduction = 53,
        DiyHouseExit1 = 54,
        DiyHouseExit2 = 55,
        DiyHouseBGTutorial = 56,
        DiyHouseExit3 = 57,
        ConfirmSceneEditor = 58,
        CameraIntroductionNew = 59,
        LikeOnlineGalleryScene = 60,
        CreateStudioUploadScene = 61,
        PickImageIntroduction = 62,
        ARInteractionIntroduction = 63,
    }

    /// <summary>The tutorial for which the editor's screens are set up.</summary>
    public static Tutorials currentTutorial { get; set; } = Tutorials.Introduction;

    /// <summary>Whether a tutorial is running.</summary>
    public bool IsTutorialRunning => runningTutorial.Alive() is not null;

    /// <summary>Whether a tutorial is running or waits for its turn.</summary>
    public bool IsBusy => IsTutorialRunning || startRoutine is { IsDone: false };

    /// <summary>Whether the place has an introduction that the player hasn't completed yet.</summary>
    public bool HasIntroduction => FindPending(introductionTutorialName) is not null;

    public static bool IsMainTutorial(Tutorials tutorial) => mainTutorials.Contains(tutorial);

    protected override void OnCreated()
    {
        foreach (var data in diyTutorialDataList)
        {
            if (data.customAnalyticsEvent is not null) analyticsEventMap[data.tutorial] = data.customAnalyticsEvent;
            if (HasFinished(data.tutorial))
            {
                data.itemToUnlock?.QuietUnlock(); // the tutorial may have been completed in a version without this reward
                data.chunk.DestroyButtons();
                data.chunk.Retire();
                continue;
            }
            tutorialsMap[data.tutorial.ToString()] = data.chunk;
            if (data.itemToUnlock is not null) itemsToUnlockMap[data.tutorial] = data.itemToUnlock;
        }
    }

    protected override void OnDestroyed()
    {
        TutorialHandler.OnTutorialEndedEvent -= TutorialEnded;
        CustomEventDispatcher.OnTriggeredEvent -= SkipWaitAndMoveAhead;
    }

    /// <summary>Starts the introduction. Called when the loading screen is hidden.</summary>
    public void Initialize()
    {
        if (introductionTutorialName.Length > 0) TriggerTutorial(introductionTutorialName);
    }

    /// <summary>
    /// Starts a tutorial as soon as nothing else has the player's attention. Ignored if it is completed or another one is running.
    /// </summary>
    [Operation]
    public void TriggerTutorial(string name) => Trigger(name, isReady: null);

    /// <summary>
    /// Starts a tutorial like <see cref="TriggerTutorial"/>, but waits until no banner for a new collection item is visible,
    /// and until the player has closed all other screens.
    /// </summary>
    [Operation]
    public void TriggerAfterBanner(string name) =>
        Trigger(name, static () => CollectionItemNameDisplay.lastEnqueuedNameDisplay is null && !Foreground.IsTaken);

    /// <summary>Marks a tutorial as completed, gives the player its reward, and unblocks the world.</summary>
    public void TutorialEnded(Tutorials tutorial, CustomEventType customEventType)
    {
        if (tutorial != Tutorials.CameraIntroductionNew) TutorialHandler.OnTutorialEndedEvent -= TutorialEnded;
        if (tutorial == Tutorials.Introduction)
        {
            AnalyticsLogger.LogEvent(AnalyticsKeys.VESSA_GRANDMA_INTRO_END_EVENT);
            TutorialSerializer.SaveTutorialCompleted(Tutorials.FirstTimeMainIntroduction);
        }
        runningTutorial = null;
        Unlock();
        TutorialSerializer.SaveTutorialCompleted(tutorial);
        UnlockAndDeleteTutorial(tutorial);
        if (customEventType == CustomEventType.None) return;
        CustomEventDispatcher.OnTriggeredEvent -= SkipWaitAndMoveAhead;
        CustomEventDispatcher.OnTriggeredEvent += SkipWaitAndMoveAhead;
    }

    /// <summary>Cancels the running tutorial. It can start again.</summary>
    public void CancelTutorial()
    {
        TutorialHandler.OnTutorialEndedEvent -= TutorialEnded;
        StopRoutine(startRoutine);
        runningTutorial.Alive()?.CancelTutorial();
        runningTutorial = null;
        Unlock();
    }

    /// <summary>Starts the tutorial about arranging a scene, unless it is completed.</summary>
    [Operation]
    public void ShowEditSceneTutorial()
    {
        if (showEditSceneTutorialName.Length == 0) return;
        if (HasFinished(Tutorials.ShowEditScene)) completedCount++;
        else StartRoutine(ShowEditSceneSoon());
    }

    /// <summary>Blocks the world and the camera.</summary>
    public void Lock()
    {
        InputHandler.Holds.Add(this);
        Pan.Holds.Add(this);
    }

    public void ResetCamera() => Pan.Holds.Remove(this);

    public void EnableInputHandler() => InputHandler.Holds.Remove(this);

    /// <summary>Unblocks the world while the player tries something during a tutorial. Rewards may appear meanwhile.</summary>
    public void PauseTutorial() => Unlock();

    /// <summary>Continues after <see cref="PauseTutorial"/>, as soon as nothing else has the player's attention.</summary>
    public IEnumerator<Wait> ResumeTutorial()
    {
        yield return AttentionQueue.WaitForTurn(this);
        if (IsTutorialRunning) Lock();
    }

    private static bool HasFinished(Tutorials tutorial) => TutorialSerializer.HasFinishedTutorial(tutorial);

    /// <summary>Returns a tutorial of this place, or null if it is completed. Other components may have completed it as well.</summary>
    private TutorialHandler? FindPending(string name) =>
        tutorialsMap.GetValueOrDefault(name).Alive() is { } handler && !HasFinished(Enum.Parse<Tutorials>(name)) ? handler : null;

    private void Trigger(string name, Func<bool>? isReady)
    {
        if (!IsBusy && FindPending(name) is { } handler) startRoutine = StartRoutine(Begin(name, handler, isReady));
    }

    private IEnumerator<Wait> Begin(string name, TutorialHandler handler, Func<bool>? isReady)
    {
        yield return AttentionQueue.WaitForTurn(this, isReady);
        if (handler.IsDestroyed)
        {
            AttentionQueue.Release(this);
            yield break;
        }
        runningTutorial = handler;
        Lock();
        Camera.Main?.Get<CameraZoom>()?.ResetZoom(); // in the closer view, items on the ground may be out of sight
        if (name is nameof(Tutorials.Apple) or nameof(Tutorials.Ball) or nameof(Tutorials.Sun) or nameof(Tutorials.Outline))
            Foreground.Clear();
        TutorialHandler.OnTutorialEndedEvent -= TutorialEnded;
        TutorialHandler.OnTutorialEndedEvent += TutorialEnded;
        if (name == nameof(Tutorials.Introduction)) AnalyticsLogger.LogEvent(AnalyticsKeys.VESSA_GRANDMA_INTRO_START_EVENT);
        handler.TriggerTutorial();
    }

    private void Unlock()
    {
        EnableInputHandler();
        ResetCamera();
        AttentionQueue.Release(this);
    }

    private void UnlockAndDeleteTutorial(Tutorials tutorial)
    {
        if (itemsToUnlockMap.TryGetValue(tutorial, out var item)) item.Unlock();
        if (!HasFinished(Tutorials.PicnicExit)) analyticsEventMap.GetValueOrDefault(tutorial)?.LogEvent();
        if (tutorialsMap.GetValueOrDefault(tutorial.ToString()).Alive() is { } handler) handler.Retire();
        if (++completedCount >= tutorialsMap.Count && sectionTutorial != Tutorials.empty)
            TutorialSerializer.SaveTutorialCompleted(sectionTutorial);
        if (starsTutorialName.Length > 0 && !HasFinished(starsTutorial)) starsRoutine = StartRoutine(ShowStarsSoon());
    }

    /// <summary>Starts the tutorial about stars without further delay, because the player has already used the new item.</summary>
    private void SkipWaitAndMoveAhead()
    {
        CustomEventDispatcher.OnTriggeredEvent -= SkipWaitAndMoveAhead;
        if (starsRoutine is not { IsDone: false }) return;
        StopRoutine(starsRoutine);
        TriggerTutorial(starsTutorial.ToString());
    }

    private IEnumerator<Wait> ShowStarsSoon()
    {
        yield return Wait.Seconds(StarsDelay);
        TriggerAfterBanner(starsTutorial.ToString());
    }

    private IEnumerator<Wait> ShowEditSceneSoon()
    {
        tappables.RemoveDestroyed();
        tappables.ForEach(static tappable => tappable.Disable());
        yield return Wait.Seconds(EditTutorialDelay);
        TriggerTutorial(showEditSceneTutorialName);
        // If no tutorial has started, nothing else would enable them again.
        if (!IsBusy) tappables.ForEach(static tappable => tappable.Enable());
    }

    /// <summary>A tutorial with its handler and reward.</summary>
    public sealed class ChunkData
    {
        [Setup] public Tutorials tutorial { get; private set; }
        [Setup] public TutorialHandler chunk { get; private set; } = null!;
        [Setup] public CollectionItemAsset? itemToUnlock { get; private set; }
        [Setup] public CustomAnalyticsEvent? customAnalyticsEvent { get; private set; }
    }
}
