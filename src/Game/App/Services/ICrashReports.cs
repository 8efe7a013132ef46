namespace Game.App.Services;

/// <summary>Collects information that is sent with crash reports.</summary>
public interface ICrashReports
{
    void SetKey(string key, string value);

    void Log(string line);
}
