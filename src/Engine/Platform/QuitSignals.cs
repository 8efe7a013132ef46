using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>While it lives, the game saves and says goodbye when the system or a terminal wants it to end. The second time it just ends.</summary>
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
        context.Cancel = !Host.IsQuitting;
        Host.Quit();
        // Windows ends a program whose terminal closes as soon as this returns.
        if (OperatingSystem.IsWindows() && context.Signal != PosixSignal.SIGINT) isOver.WaitOne();
    }
}
