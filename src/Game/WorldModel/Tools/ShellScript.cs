using System.ComponentModel;
using System.Diagnostics;
using Engine;
using Engine.Objects;
using Engine.Storage;

namespace Game.WorldModel.Tools;

/// <summary>Runs the scripts and commands with which the game's makers prepare content, and logs what they say.</summary>
public static class ShellScript
{
    private const string Interpreter = "ruby";

    public static event Action? OnShellScriptFinishedEvent;

    /// <summary>Where a script of the project lies; the game has to be started in the project's folder.</summary>
    public static string GetScriptByName(string name) => $"{Directory.GetCurrentDirectory()}/scripts/{name}";

    public static bool Exists(string name) => DataFolder.IsFileName(name) && File.Exists(GetScriptByName(name));

    /// <summary>Runs a script to its end; null if it can't be run at all.</summary>
    public static Process? Exec(string name, params IEnumerable<string> arguments)
    {
        if (!Exists(name))
        {
            Log.Error($"There is no script '{name}' in {GetScriptByName("")}");
            return null;
        }
        var process = Run(Interpreter, [GetScriptByName(name), .. arguments]);
        OnShellScriptFinishedEvent.Raise();
        return process;
    }

    /// <summary>Runs a command line to its end; null if there is no shell.</summary>
    public static Process? ExecuteCmd(string command) => OperatingSystem.IsWindows() ? Run("cmd.exe", ["/C", command]) : Run("/bin/bash", ["-c", command]);

    private static Process? Run(string program, IEnumerable<string> arguments)
    {
        var start = new ProcessStartInfo(program, arguments) { RedirectStandardInput = true, RedirectStandardOutput = true, RedirectStandardError = true };
        try
        {
            var process = Process.Start(start)!;
            process.StandardInput.Close(); // nobody is there to answer
            var errors = process.StandardError.ReadToEndAsync(); // meanwhile: a full pipe would hold the script up
            var output = process.StandardOutput.ReadToEnd();
            process.WaitForExit();
            if (process.ExitCode == 0) Log.Info(output);
            else Log.Error(output + errors.Result);
            return process;
        }
        catch (Win32Exception failure)
        {
            Log.Error($"{program} can't be run: {failure.Message}");
            return null;
        }
    }
}
