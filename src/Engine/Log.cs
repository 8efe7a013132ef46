namespace Engine;

/// <summary>The game's log. Without listeners, lines go to the console.</summary>
public static class Log
{
    private static readonly Lock gate = new();

    /// <summary>Raised for every line, on the thread that wrote it; lines never overlap.</summary>
    public static event Action<LogLevel, string>? Written;

    public static void Info(string text) => Write(LogLevel.Info, text);

    public static void Warning(string text) => Write(LogLevel.Warning, text);

    public static void Error(string text) => Write(LogLevel.Error, text);

    /// <summary>Logs an exception that doesn't end the game.</summary>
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
