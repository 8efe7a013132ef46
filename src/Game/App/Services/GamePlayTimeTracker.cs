using System.Globalization;
using Analytics;
using Engine.Objects;
using Engine.Platform;
using Engine.Storage;

namespace Game.App.Services;

/// <summary>Measures how long the game is played: in all, in each scene, and by somebody who looks at it. Lasts as long as the game.</summary>
public sealed class GamePlayTimeTracker : Component
{
    public const string GAMEPLAY_TIME_STORED_SETTING_KEY = "GamePlay:timeElapsed";

    private const string totalTimePlayedKey = "TOTAL_TIME_PLAYED";
    private const string timePlayedPrefixKey = "TIME_PLAYED_";

    private static GamePlayTimeTracker? instance;

    [Setup] private List<string> scenesToPauseTimerIn = [];

    private TimeSpan currentTimer;
    private bool isTotalKnown;
    private bool isPaused;
    private string currentScene = "";
    private DateTimeOffset sceneStartTime;
    private DateTimeOffset? pauseStartTime;
    private TimeSpan pausedTime;
    private double startTime;
    private bool isInPausedScene;
    private bool hasAlreadySaved;

    public static GamePlayTimeTracker? Instance => instance.Alive();

    /// <summary>Seconds played in all.</summary>
    public double CurrentTimer => currentTimer.TotalSeconds;

    protected override void OnCreated()
    {
        if (!this.TryOutlastScenes(ref instance)) return;
        if (!Settings.Has(GAMEPLAY_TIME_STORED_SETTING_KEY)) Write(GAMEPLAY_TIME_STORED_SETTING_KEY, TimeSpan.Zero);
        isInPausedScene = scenesToPauseTimerIn.Contains(Scenes.Active.Name);
        startTime = Time.Real;
        Host.Paused += OnFocusLost;
        Host.Resumed += OnFocusGained;
        Host.Quitting += SaveAll;
    }

    protected override void OnFrame()
    {
        if (!isPaused) currentTimer += TimeSpan.FromMilliseconds(Math.Round(Time.Delta * 1000));
    }

    protected override void OnDestroyed()
    {
        if (instance != this) return;
        Host.Paused -= OnFocusLost;
        Host.Resumed -= OnFocusGained;
        Host.Quitting -= SaveAll;
        SaveAll();
    }

    /// <summary>From here on all time counts, on top of that of earlier days.</summary>
    [Operation]
    public void StartMainGameTimer()
    {
        isPaused = false;
        if (isTotalKnown) return;
        currentTimer = Read(totalTimePlayedKey);
        isTotalKnown = true;
    }

    public void OnSceneChanged(string newScene)
    {
        if (string.IsNullOrWhiteSpace(newScene)) return;
        var now = OutsideServices.Calendar.GetUtcNow();
        if (currentScene != "" && currentScene != newScene) NoteVisit(now - sceneStartTime - pausedTime);
        (currentScene, sceneStartTime, pausedTime) = (newScene, now, TimeSpan.Zero);
    }

    /// <summary>The time that somebody looked at the game, up to the last time that they turned away.</summary>
    internal static TimeSpan ReadForegroundTime() => Read(GAMEPLAY_TIME_STORED_SETTING_KEY);

    private void NoteVisit(TimeSpan visit)
    {
        Write(timePlayedPrefixKey + currentScene, visit);
        AnalyticsLogger.LogEvent(
            AnalyticsKeys.SCENE_PLAYED_EVENT,
            new AnalyticsLogger.Parameter(AnalyticsKeys.SCENE_NAME_PARAM, currentScene),
            new AnalyticsLogger.Parameter(AnalyticsKeys.TIME_PLAYED_IN_SCENE, (float)visit.TotalSeconds));
    }

    private void OnFocusLost()
    {
        isPaused = true;
        SaveForegroundTime();
        pauseStartTime = OutsideServices.Calendar.GetUtcNow();
    }

    private void OnFocusGained()
    {
        isPaused = false;
        pausedTime = pauseStartTime is { } start ? OutsideServices.Calendar.GetUtcNow() - start : TimeSpan.Zero;
        pauseStartTime = null;
        (startTime, hasAlreadySaved) = (Time.Real, false);
    }

    private void SaveAll()
    {
        // A game that ends before its total was read must not write over it.
        if (isTotalKnown) Write(totalTimePlayedKey, currentTimer);
        SaveForegroundTime();
    }

    private void SaveForegroundTime()
    {
        if (isInPausedScene || hasAlreadySaved) return;
        Write(GAMEPLAY_TIME_STORED_SETTING_KEY, ReadForegroundTime() + TimeSpan.FromSeconds(Math.Floor(Time.Real - startTime)));
        hasAlreadySaved = true;
    }

    // Such as 00:05:30, or 1.02:03:04.5000000.
    private static TimeSpan Read(string key) => TimeSpan.TryParseExact(Settings.GetText(key), "c", CultureInfo.InvariantCulture, out var time) ? time : TimeSpan.Zero;

    private static void Write(string key, TimeSpan time) => Settings.SetText(key, time.ToString("c", CultureInfo.InvariantCulture));
}
