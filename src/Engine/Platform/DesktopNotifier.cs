using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using Engine.Storage;

namespace Engine.Platform;

/// <summary>Shows notifications on the desktops of Linux and macOS, and writes them to the log on all systems.</summary>
internal sealed class DesktopNotifier : INotifier
{
    private const string ClickAction = "default"; // the action for a click on the notification itself
    private const string MacScript = "on run {title, message}\ndisplay notification message with title title\nend run";

    public void Show(int id, string title, string message, string link)
    {
        Log.Info($"DesktopNotifier: {id}: {title}: {message}");
        string[] commonArguments = ["--app-name", Host.Title, "--replace-id", ToDesktopId(id)];
        if (OperatingSystem.IsLinux())
        {
            Task.Run(() => ShowUntilPressed(
                [.. commonArguments, "--action", $"{ClickAction}=OK", "--", title, message],
                [.. commonArguments, "--", title, message],
                link));
        }
        else if (OperatingSystem.IsMacOS()) Run("osascript", "-e", MacScript, title, message);
    }

    public void Hide(int id)
    {
        if (!OperatingSystem.IsLinux()) return;
        Run("gdbus", "call", "--session", "--dest", "org.freedesktop.Notifications", "--object-path", "/org/freedesktop/Notifications",
            "--method", "org.freedesktop.Notifications.CloseNotification", ToDesktopId(id));
    }

    /// <summary>Shows a notification. A click on it is handled like a second start of the game, which works even during a pause.</summary>
    /// <param name="simpleArguments">The arguments for desktops that can't report a click.</param>
    private static void ShowUntilPressed(string[] arguments, string[] simpleArguments, string link)
    {
        if (GetOutput("notify-send", arguments) is not { } answer) Run("notify-send", simpleArguments);
        else if (answer == ClickAction) SingleInstance.NotifyRunningInstance(DataFolder.Path, link);
    }

    /// <summary>Runs a program and returns its output, or null if it fails.</summary>
    private static string? GetOutput(string program, string[] arguments)
    {
        try
        {
            using var process = Process.Start(
                new ProcessStartInfo(program, arguments) { UseShellExecute = false, RedirectStandardOutput = true })!;
            var answer = process.StandardOutput.ReadToEnd().Trim();
            process.WaitForExit();
            return process.ExitCode == 0 ? answer : null;
        }
        catch (Win32Exception) { return null; }
    }

    /// <summary>Converts an id to the text of a positive int: desktops treat 0 as no id, and notify-send rejects larger numbers.</summary>
    internal static string ToDesktopId(int id) => ((id & int.MaxValue) | 1 << 30).ToString(CultureInfo.InvariantCulture);

    /// <summary>Starts a program without a shell, so that no text can be taken for a command.</summary>
    private static void Run(string program, params string[] arguments)
    {
        try
        {
            Process.Start(new ProcessStartInfo(program, arguments) { UseShellExecute = false, RedirectStandardOutput = true })?.Dispose();
        }
        catch (Win32Exception) { Log.Info($"DesktopNotifier: {program} isn't installed"); }
    }
}
