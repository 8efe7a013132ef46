using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;

namespace Engine.Platform;

/// <summary>Shows messages through the desktop, where that is possible without further help; otherwise the log has them.</summary>
internal sealed class DesktopNotifier : INotifier
{
    private const string MacScript = "on run {title, message}\ndisplay notification message with title title\nend run";

    public void Show(int id, string title, string message)
    {
        Log.Info($"DesktopNotifier: {id}: {title}: {message}");
        if (OperatingSystem.IsLinux()) Run("notify-send", "--app-name", Host.Title, "--replace-id", Number(id), "--", title, message);
        else if (OperatingSystem.IsMacOS()) Run("osascript", "-e", MacScript, title, message);
    }

    public void Hide(int id)
    {
        if (!OperatingSystem.IsLinux()) return;
        Run("gdbus", "call", "--session", "--dest", "org.freedesktop.Notifications", "--object-path", "/org/freedesktop/Notifications",
            "--method", "org.freedesktop.Notifications.CloseNotification", Number(id));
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
