using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>
/// While it lives, the game saves and says goodbye when the system or a terminal wants it to end. Both often say so twice at once; only who presses Ctrl+C again doesn't want to wait.
/// </summary>
internal sealed class QuitSignals : IDisposable
{
    private readonly ManualResetEvent isOver = new(false);
    private readonly PosixSignalRegistration[] registrations;

    public QuitSignals() => registrations = [.. new[] { PosixSignal.SIGTERM, PosixSignal.SIGINT, PosixSignal.SIGHUP }.Select(signal => PosixSignalRegistration.Create(signal, Quit))];

    public void Dispose()
    {
        isOver.Set();
        foreach (var registration in registrations) registration.Dispose();
    }

    private void Quit(PosixSignalContext context)
    {
        context.Cancel = context.Signal != PosixSignal.SIGINT || !Host.IsQuitting;
        Host.Quit();
        // Windows ends a program whose terminal closes as soon as this returns.
        if (OperatingSystem.IsWindows() && context.Signal != PosixSignal.SIGINT) isOver.WaitOne();
    }
}
