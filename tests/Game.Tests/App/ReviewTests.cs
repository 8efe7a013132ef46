/*
 * Checks when the game asks for a review, which events the answers report, and what happens if the
 * store refuses. Start stores a play time and a session count, then loads the scene, so that the
 * prompt decides from these values. Shown tells which of the two prompt objects is active.
 */
using Engine.Objects;
using Engine.Storage;
using Game.App.Services;

namespace Game.Tests.App;

public sealed class ReviewTests : IDisposable
{
    /// <summary>
    /// The ready event opens the first prompt and also tells the component that it was shown. The
    /// dismissed event closes both, whichever is open.
    /// </summary>
    private const string Scene = """
        {
          "extends": "stage",
          "#Services": { "PlatformServicesInit": {} },
          "#Review": {
            "ReviewPrompt": {
              "prompt1": "#First", "prompt2": "#Second",
              "onReviewPromptReadyEvent": ["#First Activate", "ReviewPrompt.OnReviewPromptTriggered"],
              "onReviewPromptDismissedEvent": ["#First Deactivate", "#Second Deactivate"]
            },
            "#First": { "active": false }, "#Second": { "active": false }
          }
        }
        """;

    private readonly SmallGame game = new(Scene);

    private string Shown => string.Concat(new[] { "First", "Second" }.Where(static name => Scenes.Named(name) is not null));

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Play time has to exceed five minutes, as exactly 00:05:00 isn't enough, and the stored
    /// session count has to be at least 2. "1.00:00:00" is a whole day, which checks that the day
    /// part is read too.
    /// </summary>
    [Theory]
    [InlineData("00:05:00", 2, false)]
    [InlineData("00:05:01", 2, true)]
    [InlineData("00:05:01", 1, false)]
    [InlineData("1.00:00:00", 9, true)]
    [InlineData("", 9, false)]
    public void The_review_prompt_appears_once_after_enough_play_time_and_sessions(string time, int sessions, bool isAsked)
    {
        Start(time, sessions);
        Assert.Equal(isAsked ? "First" : "", Shown);
        if (!isAsked) return;
        // The conditions still hold with one more session, so only the earlier prompt can keep
        // this one away.
        Start(time, sessions + 1);
        Assert.Equal("", Shown);
    }

    [Fact]
    public void Answering_yes_twice_opens_the_store_review()
    {
        Start("00:10:00", 5);
        var prompt = game.Get<ReviewPrompt>();
        prompt.OnYes1Pressed();
        Assert.Equal("Second", Shown);
        prompt.ShowNativeReviewPrompt();
        game.RunFrames(3);
        Assert.Equal("", Shown);
        Assert.Equal(
            ["review_prompt_shown_in_game", "review_prompt_1_yes_pressed", "review_prompt_2_yes_pressed", "review_prompt_shown_platform"],
            Reports.Events);
    }

    [Fact]
    public void A_failed_store_review_request_is_logged_and_shows_no_prompt()
    {
        // This has to come before Start, which supplies a store only if there is none.
        ExternalServices.StoreReview = new Store("Closed");
        Start("00:10:00", 5);
        Assert.Equal("", Shown);
        Assert.Contains("Review Prompt Request failed with Error Code Closed", game.Problems);
    }

    private void Start(string time, int sessions)
    {
        ExternalServices.StoreReview ??= new Store("");
        Settings.SetText(GamePlayTimeTracker.GAMEPLAY_TIME_STORED_SETTING_KEY, time);
        Settings.SetInt("Sessions:count", sessions);
        // The settings are written first because the scene is loaded here, and the prompt works
        // with what is stored by then.
        game.Play("scene Here");
        game.RunFrames(5);
    }

    /// <summary>
    /// Gives the same answer to both steps. The text acts as an error code, as "Closed" turns up in
    /// the logged problem.
    /// </summary>
    private sealed class Store(string answer) : IStoreReview
    {
        public Load<string> Request() => Loads.FromResult(answer);

        public Load<string> Launch() => Loads.FromResult(answer);
    }
}
