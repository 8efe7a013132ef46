using System.ComponentModel;
using System.Diagnostics;
using Engine;
using Engine.Objects;

namespace Game.WorldModel.Tooling;

/// <summary>Runs the project's scripts for those who make content. Nothing of this runs while the game is played.</summary>
public static class ShellScript
{
    internal const string Interpreter = "ruby";

    public static event Action? OnShellScriptFinishedEvent;

    public static string GetScriptByName(string name) => $"{Environment.CurrentDirectory}/scripts/{name}";

    public static bool Exists(string name) => File.Exists(GetScriptByName(name));

    /// <summary>Runs a script to its end. Arguments reach it one by one, whatever characters they hold.</summary>
    public static Process? Exec(string name, IReadOnlyList<string>? arguments)
    {
        var finished = Run(Interpreter, [GetScriptByName(name), .. arguments ?? []]);
        OnShellScriptFinishedEvent.Raise();
        return finished;
    }

    /// <summary>Runs one command line of the system's shell.</summary>
    public static Process? ExecuteCmd(string command) => OperatingSystem.IsWindows() ? Run("cmd.exe", ["/C", command]) : Run("/bin/bash", ["-c", command]);

    /// <summary>Waits for the end and logs what was said; null if the program is missing.</summary>
    internal static Process? Run(string program, IEnumerable<string> arguments)
    {
        try
        {
            var process = Process.Start(new ProcessStartInfo(program, arguments) { RedirectStandardInput = true, RedirectStandardOutput = true, RedirectStandardError = true })!;
            process.StandardInput.Close();
            // Both at once: a program that fills one pipe while the other is read would wait for ever.
            var (output, errors) = (process.StandardOutput.ReadToEndAsync(), process.StandardError.ReadToEndAsync());
            process.WaitForExit();
            if (process.ExitCode == 0) Log.Info(output.Result);
            else Log.Error(output.Result + errors.Result);
            return process;
        }
        catch (Win32Exception missing)
        {
            Log.Error($"{program} can't be run: {missing.Message}");
            return null;
        }
    }
}
