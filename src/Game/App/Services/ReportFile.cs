using System.Globalization;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using Engine.Objects;
using Engine.Storage;

namespace Game.App.Services;

/// <summary>
/// Replaces several online services by a file in the data folder, which contains everything they would have received since the start.
/// </summary>
public sealed class ReportFile : IPlatformServices, IAnalytics, ICrashReports, ITuner
{
    public const string FileName = "reports.log";

    // Texts may come from players. Quoting prevents them from adding lines of their own.
    private static readonly JsonSerializerOptions QuoteOptions = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private bool isFileCreated;

    /// <summary>Never raised, since nothing is uploaded.</summary>
    public event Action<string>? TelemetryUploaded { add { } remove { } }

    public Load<DependencyStatus> CheckDependencies()
    {
        Write("Platform", "checks the dependencies");
        return Loads.FromResult(DependencyStatus.Available);
    }

    public Load<string> RequestInstallationToken()
    {
        Write("Platform", "requests an installation token");
        return Loads.FromResult("local");
    }

    public void StartCollecting() => Write("Analytics", "starts collecting");

    public void LogEvent(string name, IReadOnlyList<KeyValuePair<string, object>> parameters) =>
        Write(
            "Analytics",
            string.Join(' ', parameters.Select(static parameter => $"{parameter.Key}={Quote(parameter.Value)}").Prepend(name)));

    public void SetKey(string key, string value) => Write("Crash reports", $"{key}={Quote(value)}");

    public void Log(string line) => Write("Crash reports", Quote(line));

    public string Start()
    {
        Write("Tuner", "starts");
        return "Ok";
    }

    public void Annotate(int scene) => Write("Tuner", $"scene={scene}");

    /// <summary>Writes a line. If the file can't be written, the line goes to the game's log.</summary>
    internal void Write(string service, string text)
    {
        try
        {
            using var file = new FileStream(DataFolder.Resolve(FileName), isFileCreated ? FileMode.Append : FileMode.Create);
            file.Write(Encoding.UTF8.GetBytes(string.Create(CultureInfo.InvariantCulture, $"{Time.Now,8:0.0}  {service}: {text}\n")));
            isFileCreated = true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Engine.Log.Info($"{service}: {text} ({failure.Message})");
        }
    }

    private static string Quote(object value) => JsonSerializer.Serialize(value, QuoteOptions);
}
