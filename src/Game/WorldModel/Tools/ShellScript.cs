using System.ComponentModel;
using System.Diagnostics;
using Engine;
using Engine.Objects;
using Engine.Storage;

namespace Game.WorldModel.Tools;

/// <summary>Runs the scripts and commands with which developers prepare content, and logs their output.</summary>
public static class ShellScript
{
    private const string Interpreter = "ruby";

    public static event Action? OnShellScriptFinishedEvent;

    /// <summary>Returns the path of a script of the project. The game has to be started in the project's folder.</summary>
    public static string GetScriptByName(string name) => $"{Directory.GetCurrentDirectory()}/scripts/{name}";

    public static bool Exists(string name) => DataFolder.IsFileName(name) && File.Exists(GetScriptByName(name));

    /// <summary>Runs a script and waits for its end. Returns null if it can't be run.</summary>
    public static Process? Exec(string name, params IEnumerable<string> arguments)
    {
        if (!Exists(name))
        {
            Log.Error($"Script '{name}' not found in {GetScriptByName("")}");
            return null;
        }
        var process = Run(Interpreter, [GetScriptByName(name), .. arguments]);
        OnShellScriptFinishedEvent.Raise();
        return process;
    }

    /// <summary>Runs a command line and waits for its end. Returns null if there is no shell.</summary>
    public static Process? ExecuteCmd(string command) =>
        OperatingSystem.IsWindows() ? Run("cmd.exe", ["/C", command]) : Run("/bin/bash", ["-c", command]);

    private static Process? Run(string program, IEnumerable<string> arguments)
    {
        var startInfo = new ProcessStartInfo(program, arguments)
        {
            RedirectStandardInput = true, RedirectStandardOutput = true, RedirectStandardError = true
        };
        try
        {
            var process = Process.Start(startInfo)!;
            process.StandardInput.Close(); // a script that asks for input gets none
            var errors = process.StandardError.ReadToEndAsync(); // read at the same time, since a full pipe would block the script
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
