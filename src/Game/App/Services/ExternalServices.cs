namespace Game.App.Services;

/// <summary>The external services that the game uses. On desktops, all of them are replaced by local implementations.</summary>
public static class ExternalServices
{
    private static readonly ReportFile Reports = new();

    public static IPlatformServices Platform { get; set; } = Reports;

    public static IAnalytics Analytics { get; set; } = Reports;

    public static ICrashReports CrashReports { get; set; } = Reports;

    public static ITuner Tuner { get; set; } = Reports;

    /// <summary>The store's reviews. Null on desktops, where players aren't asked for one.</summary>
    public static IStoreReview? StoreReview { get; set; }

    public static IRemoteConfiguration Configuration { get; set; } = new ConfigurationFile(Reports);

    public static INotifications Notifications { get; set; } = new DesktopNotifications(Reports);

    public static IPushMessages PushMessages { get; set; } = new SilentPushMessages();

    /// <summary>The clock. Replaced in tests.</summary>
    public static TimeProvider Clock { get; set; } = TimeProvider.System;

    /// <summary>The local date and time.</summary>
    public static DateTime Now => Clock.GetLocalNow().DateTime;
}
