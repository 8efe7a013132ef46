using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>
/// Lets the game save and quit when the system or the terminal asks it to end. Both often send their signal twice;
/// only a second Ctrl+C ends the game at once.
/// </summary>
internal sealed class QuitSignals : IDisposable
{
    private readonly ManualResetEvent gameEnded = new(false);
    private readonly PosixSignalRegistration[] registrations;

    public QuitSignals() =>
        registrations = [.. new[] { PosixSignal.SIGTERM, PosixSignal.SIGINT, PosixSignal.SIGHUP }
            .Select(signal => PosixSignalRegistration.Create(signal, Quit))];

    public void Dispose()
    {
        gameEnded.Set();
        foreach (var registration in registrations) registration.Dispose();
    }

    private void Quit(PosixSignalContext context)
    {
        var isSecondCtrlC = context.Signal == PosixSignal.SIGINT && Host.IsQuitting;
        context.Cancel = !isSecondCtrlC; // otherwise the process ends at once
        Host.Quit();
        // When the terminal is closed, Windows ends the process as soon as this method returns.
        if (OperatingSystem.IsWindows() && context.Signal != PosixSignal.SIGINT) gameEnded.WaitOne();
    }
}
