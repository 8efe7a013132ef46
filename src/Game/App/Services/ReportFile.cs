using System.Globalization;
using System.Text;
using Engine;
using Engine.Objects;
using Engine.Storage;

namespace Game.App.Services;

/// <summary>Takes the place of everybody who would hear how the game is doing. A file beside the player's things holds what they would be told in this run.</summary>
public sealed class ReportFile : IPlatformServices, IAnalytics, ICrashReports, ITuner, IStoreReview
{
    private const string FileName = "reports.log";

    private bool hasBegun;

    public Load<DependencyStatus> CheckDependencies() => Loads.From(DependencyStatus.Available);

    public Load<string> RequestInstallationToken() => Answer("Installation", "asks for a token", "local");

    public void StartCollecting() => Write("Analytics", "starts collecting");

    public void LogEvent(string name, IReadOnlyList<KeyValuePair<string, object>> parameters) =>
        Write("Analytics", string.Join(' ', parameters.Select(static parameter => string.Create(CultureInfo.InvariantCulture, $"{parameter.Key}=\"{parameter.Value}\"")).Prepend(name)));

    public void SetKey(string key, string value) => Write("Crash reports", $"{key}=\"{value}\"");

    public void Log(string line) => Write("Crash reports", line);

    Load<string> ITuner.Start() => Answer("Tuner", "starts", "Ok");

    public void Annotate(int scene) => Write("Tuner", $"scene {scene}");

    public Load<string> Request() => Answer("Store", "asks for a review", "");

    public Load<string> Launch() => Answer("Store", "shows the review", "");

    private Load<string> Answer(string service, string request, string answer)
    {
        Write(service, request);
        return Loads.From(answer);
    }

    private void Write(string service, string text)
    {
        try
        {
            using var file = new FileStream(DataFolder.Resolve(FileName), hasBegun ? FileMode.Append : FileMode.Create);
            file.Write(Encoding.UTF8.GetBytes(string.Create(CultureInfo.InvariantCulture, $"{Time.Now,8:0.0}  {service}: {text}\n")));
            hasBegun = true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException) { Engine.Log.Info($"{service}: {text} ({failure.Message})"); }
    }
}
