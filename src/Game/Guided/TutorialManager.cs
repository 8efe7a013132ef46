using Analytics;
using Engine.Objects;
using Game.App.Cameras;
using Game.App.Screens;
using Game.App.Services;
using Game.App.Storing;
using Game.App.Touch;
using Game.Kitchen.Collections;

namespace Game.Guided;

/// <summary>
/// What a place teaches, each thing once. While somebody explains, the world is out of reach and the camera stays; whichever way it ends, both are free again.
/// </summary>
public sealed class TutorialManager : Component
{
    private const float EditLessonDelay = 0.2f;
    private const float StarsDelay = 1;

    private static readonly List<Tutorials> mainTutorials = [Tutorials.AppleDIY, Tutorials.NewCake, Tutorials.NewOutline, Tutorials.NewBall, Tutorials.NewApple];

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
    private TutorialHandler? running;
    private Routine? beginning;
    private Routine? waiting; // to speak of the stars
    private int count; // of those that were over in this visit

    /// <summary>What the player is shown once. The names are part of what is saved.</summary>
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

    /// <summary>What the screens of the workshop have to be ready for.</summary>
    public static Tutorials currentTutorial { get; set; } = Tutorials.Introduction;

    /// <summary>Somebody explains something now.</summary>
    public bool IsTeaching => running.Alive() is not null;

    /// <summary>Somebody explains something, or waits for the moment to begin.</summary>
    public bool IsBusy => IsTeaching || beginning is { IsDone: false };

    /// <summary>There is something to be said to whoever comes here for the first time.</summary>
    public bool HasIntroduction => FindPending(introductionTutorialName) is not null;

    public static bool IsMainTutorial(Tutorials tutorial) => mainTutorials.Contains(tutorial);

    protected override void OnCreated()
    {
        foreach (var data in diyTutorialDataList)
        {
            if (data.customAnalyticsEvent is not null) analyticsEventMap[data.tutorial] = data.customAnalyticsEvent;
            if (HasLearned(data.tutorial))
            {
                data.itemToUnlock?.QuietUnlock(); // it may have been learned before there were stars for it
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

    /// <summary>The curtain is open.</summary>
    public void Initialize()
    {
        if (introductionTutorialName.Length > 0) TriggerTutorial(introductionTutorialName);
    }

    /// <summary>Begins as soon as nobody else wants the child's attention. What is learned already, or comes while another one runs, is left out.</summary>
    [Operation]
    public void TriggerTutorial(string name) => Trigger(name, isReady: null);

    /// <summary>The same, when the banner has gone by that says what was learned last.</summary>
    [Operation]
    public void TriggerAfterBanner(string name) => Trigger(name, static () => CollectionItemNameDisplay.lastEnqueuedNameDisplay is null);

    /// <summary>It was learned: that is written down, brings its reward, and the place is the player's again.</summary>
    public void TutorialEnded(Tutorials tutorial, CustomEventType customEventType)
    {
        if (tutorial != Tutorials.CameraIntroductionNew) TutorialHandler.OnTutorialEndedEvent -= TutorialEnded;
        if (tutorial == Tutorials.Introduction)
        {
            AnalyticsLogger.LogEvent(AnalyticsKeys.VESSA_GRANDMA_INTRO_END_EVENT);
            TutorialSerializer.SaveTutorialCompleted(Tutorials.FirstTimeMainIntroduction);
        }
        running = null;
        Unlock();
        TutorialSerializer.SaveTutorialCompleted(tutorial);
        UnlockAndDeleteTutorial(tutorial);
        if (customEventType == CustomEventType.None) return;
        CustomEventDispatcher.OnTriggeredEvent -= SkipWaitAndMoveAhead;
        CustomEventDispatcher.OnTriggeredEvent += SkipWaitAndMoveAhead;
    }

    /// <summary>The player doesn't want to hear it now. It comes again another time.</summary>
    public void CancelTutorial()
    {
        TutorialHandler.OnTutorialEndedEvent -= TutorialEnded;
        StopRoutine(beginning);
        running.Alive()?.CancelTutorial();
        running = null;
        Unlock();
    }

    /// <summary>Shows how a scene is arranged, if that is still to be learned.</summary>
    [Operation]
    public void ShowEditSceneTutorial()
    {
        if (showEditSceneTutorialName.Length == 0) return;
        if (HasLearned(Tutorials.ShowEditScene)) count++;
        else StartRoutine(ShowEditSceneSoon());
    }

    /// <summary>The world is out of reach, and the camera stays.</summary>
    public void Lock()
    {
        InputHandler.Holds.Add(this);
        Pan.Holds.Add(this);
    }

    public void ResetCamera() => Pan.Holds.Remove(this);

    public void EnableInputHandler() => InputHandler.Holds.Remove(this);

    /// <summary>In the middle of a lesson the player is to do something alone. Presents may come meanwhile.</summary>
    public void LetPlay() => Unlock();

    /// <summary>Goes on explaining, as soon as nobody else wants the child's attention.</summary>
    public IEnumerator<Wait> ExplainAgain()
    {
        yield return Attention.For(this);
        if (IsTeaching) Lock();
    }

    private static bool HasLearned(Tutorials tutorial) => TutorialSerializer.HasFinishedTutorial(tutorial);

    /// <summary>It may have been learned elsewhere since the place opened.</summary>
    private TutorialHandler? FindPending(string name) =>
        tutorialsMap.GetValueOrDefault(name).Alive() is { } chunk && !HasLearned(Enum.Parse<Tutorials>(name)) ? chunk : null;

    private void Trigger(string name, Func<bool>? isReady)
    {
        if (!IsBusy && FindPending(name) is { } chunk) beginning = StartRoutine(Begin(name, chunk, isReady));
    }

    private IEnumerator<Wait> Begin(string name, TutorialHandler chunk, Func<bool>? isReady)
    {
        yield return Attention.For(this, isReady);
        if (chunk.IsGone)
        {
            Attention.GiveUp(this);
            yield break;
        }
        running = chunk;
        Lock();
        if (name is nameof(Tutorials.Apple) or nameof(Tutorials.Ball) or nameof(Tutorials.Sun) or nameof(Tutorials.Outline)) Foreground.Clear();
        TutorialHandler.OnTutorialEndedEvent -= TutorialEnded;
        TutorialHandler.OnTutorialEndedEvent += TutorialEnded;
        if (name == nameof(Tutorials.Introduction)) AnalyticsLogger.LogEvent(AnalyticsKeys.VESSA_GRANDMA_INTRO_START_EVENT);
        chunk.TriggerTutorial();
    }

    private void Unlock()
    {
        EnableInputHandler();
        ResetCamera();
        Attention.GiveUp(this);
    }

    private void UnlockAndDeleteTutorial(Tutorials tutorial)
    {
        if (itemsToUnlockMap.TryGetValue(tutorial, out var item)) item.Unlock();
        if (!HasLearned(Tutorials.PicnicExit) && analyticsEventMap.TryGetValue(tutorial, out var news)) news.LogEvent();
        if (tutorialsMap.GetValueOrDefault(tutorial.ToString()).Alive() is { } chunk) chunk.Retire();
        if (++count >= tutorialsMap.Count && sectionTutorial != Tutorials.empty) TutorialSerializer.SaveTutorialCompleted(sectionTutorial);
        if (starsTutorialName.Length > 0 && !HasLearned(starsTutorial)) waiting = StartRoutine(ShowStarsSoon());
    }

    /// <summary>The player has already used what the lesson was about: what comes next can begin.</summary>
    private void SkipWaitAndMoveAhead()
    {
        CustomEventDispatcher.OnTriggeredEvent -= SkipWaitAndMoveAhead;
        if (waiting is not { IsDone: false }) return;
        StopRoutine(waiting);
        TriggerTutorial(starsTutorial.ToString());
    }

    private IEnumerator<Wait> ShowStarsSoon()
    {
        yield return Wait.Seconds(StarsDelay);
        TriggerAfterBanner(starsTutorial.ToString());
    }

    private IEnumerator<Wait> ShowEditSceneSoon()
    {
        tappables.RemoveGone();
        tappables.ForEach(static thing => thing.Disable());
        yield return Wait.Seconds(EditLessonDelay);
        TriggerTutorial(showEditSceneTutorialName);
        // If it isn't taught here, nobody else would switch them on again.
        if (!IsBusy) tappables.ForEach(static thing => thing.Enable());
    }

    /// <summary>What is taught, by whom, and what it brings.</summary>
    public sealed class ChunkData
    {
        [Setup] public Tutorials tutorial { get; private set; }
        [Setup] public TutorialHandler chunk { get; private set; } = null!;
        [Setup] public CollectionItemAsset? itemToUnlock { get; private set; }
        [Setup] public CustomAnalyticsEvent? customAnalyticsEvent { get; private set; }
    }
}
