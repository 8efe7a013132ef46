using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using Engine.Storage;

namespace Engine.Platform;

/// <summary>Shows messages through the desktop, where that is possible without further help; otherwise the log has them.</summary>
internal sealed class DesktopNotifier : INotifier
{
    private const string Pressed = "default"; // what the desktop calls a press on the message itself
    private const string MacScript = "on run {title, message}\ndisplay notification message with title title\nend run";

    public void Show(int id, string title, string message, string link)
    {
        Log.Info($"DesktopNotifier: {id}: {title}: {message}");
        string[] sender = ["--app-name", Host.Title, "--replace-id", Number(id)];
        if (OperatingSystem.IsLinux()) Task.Run(() => ShowUntilPressed([.. sender, "--action", $"{Pressed}=OK", "--", title, message], [.. sender, "--", title, message], link));
        else if (OperatingSystem.IsMacOS()) Run("osascript", "-e", MacScript, title, message);
    }

    public void Hide(int id)
    {
        if (!OperatingSystem.IsLinux()) return;
        Run("gdbus", "call", "--session", "--dest", "org.freedesktop.Notifications", "--object-path", "/org/freedesktop/Notifications",
            "--method", "org.freedesktop.Notifications.CloseNotification", Number(id));
    }

    /// <summary>Whoever presses the message calls the game as by starting it once more: it comes to the front, even from a pause, and follows the link.</summary>
    /// <param name="simple">What desktops understand that can't tell of a press.</param>
    private static void ShowUntilPressed(string[] message, string[] simple, string link)
    {
        if (Ask("notify-send", message) is not { } answer) Run("notify-send", simple);
        else if (answer == Pressed) OneGame.Ring(DataFolder.Path, link);
    }

    /// <summary>What a program says until it ends; nothing if it fails.</summary>
    private static string? Ask(string program, string[] arguments)
    {
        try
        {
            using var asked = Process.Start(new ProcessStartInfo(program, arguments) { UseShellExecute = false, RedirectStandardOutput = true })!;
            var answer = asked.StandardOutput.ReadToEnd().Trim();
            asked.WaitForExit();
            return asked.ExitCode == 0 ? answer : null;
        }
        catch (Win32Exception) { return null; }
    }

    /// <summary>Ids are positive for the desktop.</summary>
    private static string Number(int id) => ((uint)id | 1u << 31).ToString(CultureInfo.InvariantCulture);

    /// <summary>Every text is an argument of its own: nothing in it is ever taken for a command.</summary>
    private static void Run(string program, params string[] arguments)
    {
        try { Process.Start(new ProcessStartInfo(program, arguments) { UseShellExecute = false, RedirectStandardOutput = true })?.Dispose(); }
        catch (Win32Exception) { Log.Info($"DesktopNotifier: there is no {program} on this machine"); }
    }
}
