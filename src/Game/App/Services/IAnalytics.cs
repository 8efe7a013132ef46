namespace Game.App.Services;

/// <summary>Receives events about how the game is played.</summary>
public interface IAnalytics
{
    void StartCollecting();

    /// <param name="parameters">Names with strings, longs or doubles.</param>
    void LogEvent(string name, IReadOnlyList<KeyValuePair<string, object>> parameters);
}
