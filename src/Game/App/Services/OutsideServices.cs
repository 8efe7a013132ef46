namespace Game.App.Services;

/// <summary>The services that the game talks to outside of itself. On a desktop, all of them are stand-ins.</summary>
public static class OutsideServices
{
    private static readonly ReportFile Reports = new();

    public static IPlatformServices Platform { get; set; } = Reports;

    public static IAnalytics Analytics { get; set; } = Reports;

    public static ICrashReports CrashReports { get; set; } = Reports;

    public static ITuner Tuner { get; set; } = Reports;

    public static IStoreReview StoreReview { get; set; } = Reports;

    public static IRemoteConfiguration Configuration { get; set; } = new ConfigurationFile();
}
