using System.Diagnostics;
using System.Reflection;
using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using SDL;
using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>Starts a game with the options of the command line.</summary>
public static class Launcher
{
    private const int Success = 0;
    private const int WalkFailed = 1;
    private const int InvalidArguments = 2;
    private const int CannotPlay = 3;

    /// <summary>Runs the game until it ends, and returns the exit code.</summary>
    public static int Run(IGame game, string[] arguments)
    {
        CommandLine? line = null;
        try
        {
            line = CommandLine.Read(arguments);
            if (line.IsHelpRequested)
            {
                Console.WriteLine(CommandLine.Help);
                return Success;
            }
            if (BuiltInContent.Folder is { } builtIn)
                line = line with { Options = line.Options with { ContentFolders = [.. line.Options.ContentFolders, builtIn] } };
            if (line.Options.ContentFolders.Count == 0) throw new DirectoryNotFoundException("there is no content; ./play builds it");
            if (line.IsContentCheck) return ContentCheck.Run(line.Options.ContentFolders, BuiltInContent.Packs);
            if (line is { Walk: not null, Options.DataFolder: null }) return PlayWithTemporaryData(game, arguments);
            return Play(game, line) is { } step ? Restart(CommandLine.GetRestartArguments(step, arguments)) : Success;
        }
        catch (FormatException failure)
        {
            Console.Error.WriteLine($"{failure.Message}\n\n{CommandLine.Help}");
            return InvalidArguments;
        }
        catch (WalkException failure)
        {
            Console.Error.WriteLine($"The walk failed: {failure.Message}");
            return WalkFailed;
        }
        catch (Exception failure) when (failure is PlatformNotSupportedException or IOException or UnauthorizedAccessException)
        {
            var message = $"The game can't be played here: {failure.Message}";
            Console.Error.WriteLine(message);
            if (line is { Walk: null, IsContentCheck: false }) ShowError(game.Title, message);
            return CannotPlay;
        }
    }

    /// <summary>Plays a walk with a temporary data folder, which its restarts keep, so that players' data stays unchanged.</summary>
    private static int PlayWithTemporaryData(IGame game, string[] arguments)
    {
        var folder = Directory.CreateTempSubdirectory("play").FullName;
        try { return Run(game, [.. arguments, "--data", folder]); }
        finally
        {
            try { Directory.Delete(folder, recursive: true); }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException) { } // the system deletes it later
        }
    }

    /// <summary>Shows an error in a window, for players who started the game without a terminal.</summary>
    private static unsafe void ShowError(string title, string message) =>
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, message, null);

    /// <summary>Runs the game. Returns the step at which the walk has to go on in a new process, or null.</summary>
    private static int? Play(IGame game, CommandLine line)
    {
        if (line.IsHeadless && line.Walk is null)
            throw new FormatException("--headless needs a --walk, since nobody can play without a window");
        var dataFolder = line.Options.DataFolder ?? DataFolder.GetDefaultPath(game.Title);
        PictureMemory.ReleaseEarly();
        using var instance = line.Walk is null
            ? SingleInstance.AcquireOrNotify(dataFolder, line.Options.Link)
            : SingleInstance.TryAcquire(dataFolder) ?? throw SingleInstance.CreateInUseException(dataFolder);
        if (instance is null) return null;
        using var signals = new QuitSignals();
        Action<string> savePicture = static _ => { };
        var walk = line.Walk is { } file ? new Walk(File.ReadAllText(file), game, name => savePicture(name), line.FirstStep) : null;
        if (line.IsHeadless)
        {
            using var headless = new HeadlessGame(game, line.Options);
            savePicture = headless.SavePicture;
            RequireScene(line);
            headless.Play(walk!);
            headless.Quit();
        }
        else
        {
            using var windowed = new WindowedGame(game, line.Options, instance, walk is not null);
            savePicture = windowed.SavePicture;
            RequireScene(line);
            windowed.Play(walk);
        }
        if (walk is { IsOver: false }) throw new WalkException("the game quit before the end of the walk");
        return walk?.RestartStep;
    }

    /// <summary>Throws if a walk is to start in a scene that doesn't exist. The game would start in its first scene instead.</summary>
    private static void RequireScene(CommandLine line)
    {
        if (line is { Walk: not null, Options.Scene: { } scene } && !Scenes.Exists(scene))
            throw new WalkException($"there is no scene {scene}");
    }

    private static int Restart(IEnumerable<string> arguments)
    {
        var program = Environment.ProcessPath!;
        var isHosted = Path.GetFileNameWithoutExtension(program) == "dotnet";
        using var process = Process.Start(program, isHosted ? arguments.Prepend(Assembly.GetEntryAssembly()!.Location) : arguments);
        process.WaitForExit();
        return process.ExitCode;
    }
}
