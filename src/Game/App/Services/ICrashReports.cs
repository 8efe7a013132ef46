namespace Game.App.Services;

/// <summary>Hears what was going on before a crash.</summary>
public interface ICrashReports
{
    void SetKey(string key, string value);

    void Log(string line);
}
