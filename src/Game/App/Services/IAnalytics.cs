namespace Game.App.Services;

/// <summary>Hears how the game is played.</summary>
public interface IAnalytics
{
    void StartCollecting();

    /// <param name="parameters">Names with texts, whole numbers or fractions.</param>
    void LogEvent(string name, IReadOnlyList<KeyValuePair<string, object>> parameters);
}
