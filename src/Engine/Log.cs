namespace Engine;

/// <summary>The game's one log: three levels, any number of listeners, the console by default.</summary>
public static class Log
{
    private static readonly Lock gate = new();

    /// <summary>Hears every line, from any thread, one at a time.</summary>
    public static event Action<LogLevel, string>? Written;

    public static void Info(string text) => Write(LogLevel.Info, text);

    public static void Warning(string text) => Write(LogLevel.Warning, text);

    public static void Error(string text) => Write(LogLevel.Error, text);

    /// <summary>Something threw: says where, what and why, and lets the game go on.</summary>
    public static void Failure(string where, Exception failure) => Error($"{where}: {failure}");

    private static void Write(LogLevel level, string text)
    {
        lock (gate)
        {
            if (Written is { } listeners) listeners(level, text);
            else if (level == LogLevel.Info) Console.WriteLine(text);
            else Console.Error.WriteLine($"{level}: {text}");
        }
    }
}
