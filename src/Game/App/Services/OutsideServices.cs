namespace Game.App.Services;

/// <summary>The services that the game talks to outside of itself. On a desktop, all of them are stand-ins.</summary>
public static class OutsideServices
{
    private static readonly ReportFile Reports = new();

    public static IPlatformServices Platform { get; set; } = Reports;

    public static IAnalytics Analytics { get; set; } = Reports;

    public static ICrashReports CrashReports { get; set; } = Reports;

    public static ITuner Tuner { get; set; } = Reports;

    /// <summary>A desktop has no store, and nobody is asked for a review that can't be written.</summary>
    public static IStoreReview? StoreReview { get; set; }

    public static IRemoteConfiguration Configuration { get; set; } = new ConfigurationFile(Reports);

    public static INotifications Notifications { get; set; } = new DesktopNotifications(Reports);

    public static IPushMessages PushMessages { get; set; } = new SilentPushMessages();

    /// <summary>Knows the date.</summary>
    public static TimeProvider Calendar { get; set; } = TimeProvider.System;

    /// <summary>What the clock on the wall shows.</summary>
    public static DateTime Now => Calendar.GetLocalNow().DateTime;
}
