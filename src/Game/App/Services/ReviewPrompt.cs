/*
 * Decides on creation whether the player qualifies, then asks the store to prepare a review and
 * raises the ready event only if that succeeds. The operations are the dialog's steps: the first
 * yes swaps the two prompts, while an answer of no or closing raises the dismissed event. A second
 * yes also dismisses the dialog, then launches the review with the store that the earlier request
 * left in readyStore.
 */
using Analytics;
using Engine;
using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App.Screens;

namespace Game.App.Services;

/// <summary>Asks once, after some time of play, whether the player likes the game, and then for a review in the store.</summary>
[NotForPacks]
public sealed class ReviewPrompt : Component, IDialog
{
    /// <summary>
    /// Names the stored setting, so changing it would ask players again who have already seen the
    /// prompt.
    /// </summary>
    private const string SHOWN_REVIEW_PROMPT_STORED_SETTING_KEY = "ReviewPrompt:wasShown";

    [Setup] private SceneObject prompt1 = null!;
    [Setup] private SceneObject prompt2 = null!;
    [Setup] private InteractionList onReviewPromptReadyEvent = new();
    [Setup] private InteractionList onReviewPromptDismissedEvent = new();
    /// <summary>
    /// The play time has to exceed this: with 5, exactly five minutes isn't enough.
    /// </summary>
    [Setup] private int minMinutesBeforeShowingPrompt = 5;
    /// <summary>
    /// The session count includes the current start and has to exceed this, so 1 means the second
    /// start at the earliest.
    /// </summary>
    [Setup] private int minSessionsBeforeShowingPrompt = 1;

    private bool shouldShowReviewPrompt;
    private IStoreReview? readyStore; // set once the store is ready for a review

    protected override void OnCreated()
    {
        // Without a store or after an earlier showing, the flag stays false and no request is
        // made.
        if (ExternalServices.StoreReview is not { } store || Settings.GetFlag(SHOWN_REVIEW_PROMPT_STORED_SETTING_KEY)) return;
        shouldShowReviewPrompt = GamePlayTimeTracker.ReadForegroundTime() > TimeSpan.FromMinutes(minMinutesBeforeShowingPrompt)
            && Sessions.Count > minSessionsBeforeShowingPrompt;
        if (shouldShowReviewPrompt) StartRoutine(RequestReview(store));
    }

    /// <summary>Called when the first question is shown.</summary>
    [Operation]
    public void OnReviewPromptTriggered()
    {
        // Stored on showing rather than on answering, so closing the dialog unanswered also counts
        // as having been asked.
        Settings.SetFlag(SHOWN_REVIEW_PROMPT_STORED_SETTING_KEY, true);
        AnalyticsLogger.LogEvent(AnalyticsKeys.REVIEW_PROMPT_SHOWN_INGAME_EVENT);
    }

    [Operation]
    public void OnYes1Pressed()
    {
        AnalyticsLogger.LogEvent(AnalyticsKeys.REVIEW_PROMPT_1_YES_PRESSED_EVENT);
        prompt1.Active = false;
        prompt2.Active = true;
    }

    /// <summary>Called when the player answers the first question with no.</summary>
    [Operation]
    public void CancelNativeReviewPrompt1() => Dismiss(AnalyticsKeys.REVIEW_PROMPT_1_NO_PRESSED_EVENT);

    /// <summary>Called when the player answers the second question with yes.</summary>
    [Operation]
    public void ShowNativeReviewPrompt()
    {
        if (!shouldShowReviewPrompt) return;
        // The dismissed event is raised before the store's review is launched.
        Dismiss(AnalyticsKeys.REVIEW_PROMPT_2_YES_PRESSED_EVENT);
        StartRoutine(LaunchReview());
    }

    /// <summary>Called when the player answers the second question with no.</summary>
    [Operation]
    public void CancelNativeReviewPrompt2() => Dismiss(AnalyticsKeys.REVIEW_PROMPT_2_NO_PRESSED_EVENT);

    /// <summary>Called when the dialog is closed without an answer.</summary>
    [Operation]
    public void CancelNativeReviewPrompt() => onReviewPromptDismissedEvent.InvokeAll();

    /// <summary>
    /// Closing this way logs no analytics event, unlike the answers.
    /// </summary>
    void IDialog.Close() => CancelNativeReviewPrompt();

    private void Dismiss(string eventName)
    {
        AnalyticsLogger.LogEvent(eventName);
        onReviewPromptDismissedEvent.InvokeAll();
    }

    private IEnumerator<Wait> RequestReview(IStoreReview store)
    {
        var request = store.Request();
        yield return request;
        if (FindError(request) is { } error)
        {
            Report("Request", AnalyticsKeys.REVIEW_PROMPT_REQUEST_ERROR_EVENT, error);
            yield break;
        }
        Log.Info("Review Prompt Request Success");
        // Set before the event is raised, so that its handlers already find the store ready.
        readyStore = store;
        onReviewPromptReadyEvent.InvokeAll();
    }

    private IEnumerator<Wait> LaunchReview()
    {
        // Ends silently if the request hasn't succeeded or a launch has already used it up.
        if (readyStore is not { } store) yield break;
        var launch = store.Launch();
        yield return launch;
        // Cleared after failure too, so one successful request doesn't serve a later launch.
        readyStore = null;
        if (FindError(launch) is { } error)
        {
            Report("Launch", AnalyticsKeys.REVIEW_PROMPT_LAUNCH_ERROR_EVENT, error);
            yield break;
        }
        Log.Info("Review Prompt Launch Success");
        AnalyticsLogger.LogEvent(AnalyticsKeys.REVIEW_PROMPT_SHOWN_PLATFORM_EVENT);
    }

    /// <summary>
    /// A failed load yields its message, a non-empty result yields that code, and an empty or null
    /// result yields null, meaning success.
    /// </summary>
    private static string? FindError(Load<string> answer) => answer switch
    {
        { Failure: { } failure } => failure.Message,
        { Result: { Length: > 0 } code } => code,
        _ => null,
    };

    private static void Report(string step, string eventName, string error)
    {
        Log.Error($"Review Prompt {step} failed with Error Code {error}");
        AnalyticsLogger.LogEvent(eventName, new AnalyticsLogger.Parameter(AnalyticsKeys.ERROR_PARAM_NAME, error));
        Log.Error($"Review Prompt {step} Error - {error}");
    }
}
