/*
 * Follows notifications from scheduling to display, and push messages into the log. Tests schedule
 * through NotificationService, move a TestClock forward by minutes and run the game so that it
 * notices what is due. The results come from ExternalServices.Notifications and from log lines,
 * which AddToLog collects for as long as the test lives.
 */
using Engine;
using Engine.Content;
using Engine.Objects;
using Game.App.Services;

namespace Game.Tests.App;

public sealed class NotificationTests : IDisposable
{
    private const int Id = 12;

    private readonly SmallGame game = new(
        """{ "extends": "stage", "#Services": { "AndroidNotificationService": {}, "PushMessageManager": {} } }""",
        assets: """{ "Notification": { "Apples": { "title": "Apples!", "message": "The basket is full again" } } }""");

    private readonly TestClock clock = new();
    private readonly List<string> log = [];

    public NotificationTests() => Log.Written += AddToLog;

    private Notification Apples => Assets.Get<Notification>("Apples");

    /// <summary>
    /// Evaluated anew at each use, so it reflects the log at that moment.
    /// </summary>
    private IEnumerable<string> Shown => log.Where(static line => line.StartsWith("LoggedNotifier: "));

    public void Dispose()
    {
        // Log.Written is static and would otherwise keep this test alive and go on filling its
        // list.
        Log.Written -= AddToLog;
        game.Dispose();
    }

    [Fact]
    public void A_notification_appears_at_its_time_and_is_removed_at_the_next_start()
    {
        // The delay is in minutes: after 1 minute the notification is still scheduled, after 2
        // minutes the 1.5 have passed and it is delivered.
        NotificationService.CreateNewDelayedNotification(Apples, 1.5f, Id);
        clock.Advance(1);
        game.Run(2);
        Assert.Equal(NotificationStatus.Scheduled, ExternalServices.Notifications.FindStatus(Id));
        clock.Advance(1);
        game.Run(2);
        Assert.Equal(["LoggedNotifier: shows 12: Apples!: The basket is full again"], Shown);
        Assert.Equal(NotificationStatus.Delivered, ExternalServices.Notifications.FindStatus(Id));
        game.Restart();
        Assert.Equal(NotificationStatus.Unknown, ExternalServices.Notifications.FindStatus(Id));
    }

    [Fact]
    public void Only_CreateNewTimedNotification_replaces_a_notification_with_the_same_id()
    {
        var now = ExternalServices.Now;
        NotificationService.CheckAndReplaceIfRequired(Apples, now.AddMinutes(10), Id);
        // The id is taken by the notification due in 10 minutes, so this earlier one is ignored
        // and nothing appears after 5 minutes.
        NotificationService.CheckAndReplaceIfRequired(Apples, now.AddMinutes(1), Id);
        clock.Advance(5);
        game.Run(2);
        Assert.Empty(Shown);
        // Replaces the pending notification. Its time, one minute after the start, has already
        // passed by now, so it appears without a further advance of the clock.
        NotificationService.CreateNewTimedNotification(Apples, now.AddMinutes(1), Id);
        game.Run(2);
        Assert.Single(Shown);
        NotificationService.CheckAndReplaceIfRequired(Apples, now.AddMinutes(1), Id); // the old notification is still on the screen
        game.Run(2);
        Assert.Single(Shown);
    }

    [Fact]
    public void Cancelled_notifications_stay_cancelled_after_a_restart()
    {
        NotificationService.CreateNewDelayedNotification(Apples, 10, Id);
        NotificationService.CreateNewDelayedNotification(Apples, 10, Id + 1);
        NotificationService.CancelNotification(Id);
        // The restart has to keep both facts: id 12 stays cancelled and id 13 stays scheduled.
        // Neither was due, so the removal of delivered notifications doesn't touch them.
        game.Restart();
        Assert.Equal(
            (NotificationStatus.Unknown, NotificationStatus.Scheduled),
            (ExternalServices.Notifications.FindStatus(Id), ExternalServices.Notifications.FindStatus(Id + 1)));
        NotificationService.CancelAllNotifications();
        Assert.Equal(NotificationStatus.Unknown, ExternalServices.Notifications.FindStatus(Id + 1));
    }

    [Fact]
    public void Push_messages_are_logged_without_the_players_token()
    {
        var messages = new Messages();
        // The replacement has to be in place before the manager is added, and the two frames give
        // the manager time to subscribe to it.
        ExternalServices.PushMessages = messages;
        new SceneObject("Push").Add<PushMessageManager>();
        game.RunFrames(2);
        messages.Send("secret", "the makers");
        Assert.Contains("Received a new message from: the makers", log);
        Assert.DoesNotContain(log, static line => line.Contains("secret"));
    }

    private void AddToLog(LogLevel level, string text) => log.Add(text);

    /// <summary>
    /// Stands in for the push service and raises the token before the message, so both have passed
    /// through the manager when the log is checked.
    /// </summary>
    private sealed class Messages : IPushMessages
    {
        public event Action<string>? TokenReceived;

        public event Action<string>? MessageReceived;

        public void Send(string token, string sender)
        {
            TokenReceived.Raise(token);
            MessageReceived.Raise(sender);
        }
    }
}
