/*
 * Three times are measured in different ways. The total adds up frame times while the game isn't
 * paused, a scene's time is the difference of two clock readings less a pause, and the foreground
 * time is the real time since the last start or resume. Pausing stores the foreground time, while
 * quitting or destroying the component also stores the total once it is known. The stored total is
 * loaded only when the main timer is started, and scene visits are logged when a different scene
 * is announced.
 */
using System.Globalization;
using Analytics;
using Engine.Objects;
using Engine.Platform;
using Engine.Storage;

namespace Game.App.Services;

/// <summary>Measures the total playing time, the time in each scene, and the time in the foreground. Persists across scenes.</summary>
public sealed class GamePlayTimeTracker : Component
{
    public const string GAMEPLAY_TIME_STORED_SETTING_KEY = "GamePlay:timeElapsed";

    private const string totalTimePlayedKey = "TOTAL_TIME_PLAYED";
    private const string timePlayedPrefixKey = "TIME_PLAYED_";

    private static GamePlayTimeTracker? instance;

    [Setup] private List<string> scenesToPauseTimerIn = [];

    private TimeSpan currentTimer;
    /// <summary>
    /// Whether the stored total has been loaded into the timer. Until then the total isn't written
    /// back.
    /// </summary>
    private bool isTotalKnown;
    private bool isPaused;
    private string currentScene = "";
    private DateTimeOffset sceneStartTime;
    private DateTimeOffset? pauseStartTime;
    private TimeSpan pausedTime;
    private double startTime;
    private bool isInPausedScene;
    /// <summary>
    /// Whether the current stretch in the foreground has been added to the stored time. Resuming
    /// starts a new stretch and clears it.
    /// </summary>
    private bool hasAlreadySaved;

    public static GamePlayTimeTracker? Instance => instance.Alive();

    /// <summary>The total playing time in seconds.</summary>
    public double CurrentTimer => currentTimer.TotalSeconds;

    protected override void OnCreated()
    {
        if (!this.TryKeepAcrossScenes(ref instance)) return;
        if (!Settings.Has(GAMEPLAY_TIME_STORED_SETTING_KEY)) Write(GAMEPLAY_TIME_STORED_SETTING_KEY, TimeSpan.Zero);
        isInPausedScene = scenesToPauseTimerIn.Contains(Scenes.Active.Name);
        startTime = Time.Real;
        Host.Paused += OnFocusLost;
        Host.Resumed += OnFocusGained;
        Host.Quitting += SaveAll;
    }

    protected override void OnFrame()
    {
        // Rounds each frame to whole milliseconds: 0.0167 seconds count as 17 ms.
        if (!isPaused) currentTimer += TimeSpan.FromMilliseconds(Math.Round(Time.Delta * 1000));
    }

    protected override void OnDestroyed()
    {
        // A duplicate never subscribed and has measured nothing worth storing, so it leaves
        // without saving.
        if (instance != this) return;
        Host.Paused -= OnFocusLost;
        Host.Resumed -= OnFocusGained;
        Host.Quitting -= SaveAll;
        SaveAll();
    }

    /// <summary>Starts measuring the total playing time, which continues from the stored value.</summary>
    [Operation]
    public void StartMainGameTimer()
    {
        isPaused = false;
        // Loading again would replace the time played since the first call, so later calls only
        // end the pause.
        if (isTotalKnown) return;
        // Replaces what the frames have added so far. A missing or unreadable text counts as zero.
        currentTimer = Read(totalTimePlayedKey);
        isTotalKnown = true;
    }

    public void OnSceneChanged(string newScene)
    {
        if (string.IsNullOrWhiteSpace(newScene)) return;
        var now = ExternalServices.Clock.GetUtcNow();
        // The first scene has no predecessor to log, and announcing the same scene again restarts
        // its measurement without logging. A scene entered at 12:00 and left at 12:05, with a
        // pause of one minute, is logged with 240 seconds.
        if (currentScene != "" && currentScene != newScene) LogVisit(now - sceneStartTime - pausedTime);
        currentScene = newScene;
        sceneStartTime = now;
        pausedTime = TimeSpan.Zero;
    }

    /// <summary>
    /// Returns the stored time for which the game was in the foreground. The time since it was last brought there isn't included.
    /// </summary>
    internal static TimeSpan ReadForegroundTime() => Read(GAMEPLAY_TIME_STORED_SETTING_KEY);

    private void LogVisit(TimeSpan visit)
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
        pauseStartTime = ExternalServices.Clock.GetUtcNow();
    }

    private void OnFocusGained()
    {
        isPaused = false;
        pausedTime = pauseStartTime is { } start ? ExternalServices.Clock.GetUtcNow() - start : TimeSpan.Zero;
        pauseStartTime = null;
        // Moves the start forward, so that neither the time in the background nor the stretch
        // saved on pausing is counted at the next save.
        startTime = Time.Real;
        hasAlreadySaved = false;
    }

    private void SaveAll()
    {
        // Without the stored total, the current value would be too small.
        if (isTotalKnown) Write(totalTimePlayedKey, currentTimer);
        SaveForegroundTime();
    }

    private void SaveForegroundTime()
    {
        // Quitting or being destroyed after a pause reaches this method again, and without the
        // flag the same stretch would be added twice.
        if (isInPausedScene || hasAlreadySaved) return;
        // Only whole seconds are added: with 00:05:00 stored and 90.7 seconds elapsed, the result
        // is 00:06:30.
        Write(GAMEPLAY_TIME_STORED_SETTING_KEY, ReadForegroundTime() + TimeSpan.FromSeconds(Math.Floor(Time.Real - startTime)));
        hasAlreadySaved = true;
    }

    // The format is "c", such as 00:05:30 or 1.02:03:04.5000000.
    private static TimeSpan Read(string key) =>
        TimeSpan.TryParseExact(Settings.GetText(key), "c", CultureInfo.InvariantCulture, out var time) ? time : TimeSpan.Zero;

    /// <summary>
    /// Must use the same format and culture as the reading method, which returns zero for a text it
    /// can't parse.
    /// </summary>
    private static void Write(string key, TimeSpan time) => Settings.SetText(key, time.ToString("c", CultureInfo.InvariantCulture));
}
