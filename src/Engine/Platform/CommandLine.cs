/*
 * Turns the program's arguments into an immutable record of settings, and builds the arguments
 * with which a walk goes on after a restart. Read goes through the arguments once from left to
 * right and replaces the record at each option, so a repeated option overrides the earlier one,
 * except that content folders add up. GetRestartArguments writes the step in the form that Read
 * parses back into FirstStep.
 */
using System.Globalization;
using System.Numerics;

namespace Engine.Platform;

/// <summary>The options on the command line.</summary>
internal sealed record CommandLine
{
    public const string Help = """
        --walk FILE          plays the game from a file with one step per line
        --headless           plays without a window, as fast as possible
        --data DIR           keeps players' data in this folder
        --content DIR        adds a folder of content that overrides the built-in one
        --scene NAME         starts in this scene
        --size 1280x720      opens the window in this size
        --pictures DIR       saves a walk's screenshots in this folder
        --check-content      checks the content for errors instead of playing
        --help               lists these options
        ADDRESS              opens a link into the game
        """;

    /// <summary>
    /// Help doesn't list this option. Both methods use this constant, so the name that is written
    /// for a restart matches the one that is read.
    /// </summary>
    private const string FirstStepOption = "--from-step";
    /// <summary>
    /// Both limits are inclusive and apply to width and height alike.
    /// </summary>
    private const int MinSideLength = 16;
    private const int MaxSideLength = 16384;

    public GameOptions Options { get; init; } = new();

    /// <summary>The file with the walk that plays the game, or null.</summary>
    public string? Walk { get; private init; }

    /// <summary>The index of the step at which the walk goes on after a restart.</summary>
    public int FirstStep { get; private init; }

    public bool IsHeadless { get; private init; }

    public bool IsContentCheck { get; private init; }

    /// <summary>Whether to print the list of options instead of playing.</summary>
    public bool IsHelpRequested { get; private init; }

    /// <exception cref="FormatException">An option is unknown or has no valid value.</exception>
    public static CommandLine Read(string[] arguments)
    {
        var line = new CommandLine();
        for (var i = 0; i < arguments.Length; i++)
        {
            var name = arguments[i];
            // Moves the loop's own index, so the value isn't read again as an option. An empty
            // value counts as missing, and name still holds the option for the message.
            string ReadValue() => ++i < arguments.Length && arguments[i] != ""
                ? arguments[i]
                : throw new FormatException($"{name} needs a value");
            // The order of the last two cases matters: an unknown name with a dash has to fail
            // before the rest is taken as a link. Folders are appended, so the first one given
            // overrides those after it.
            line = name switch
            {
                "--walk" => line with { Walk = ReadValue() },
                FirstStepOption => line with { FirstStep = int.Parse(ReadValue(), CultureInfo.InvariantCulture) },
                "--headless" => line with { IsHeadless = true },
                "--help" or "-h" => line with { IsHelpRequested = true },
                "--check-content" => line with { IsContentCheck = true },
                "--data" => line with { Options = line.Options with { DataFolder = ReadValue() } },
                "--content" => line with { Options = line.Options with { ContentFolders = [.. line.Options.ContentFolders, ReadValue()] } },
                "--scene" => line with { Options = line.Options with { Scene = ReadValue() } },
                "--size" => line with { Options = line.Options with { Size = ParseSize(ReadValue()) } },
                "--pictures" => line with { Options = line.Options with { PictureFolder = ReadValue() } },
                _ when name.StartsWith('-') => throw new FormatException($"There is no option {name}"),
                _ => line with { Options = line.Options with { Link = name } },
            };
        }
        return line;
    }

    /// <summary>Returns the arguments for a restart at a later step of the walk.</summary>
    public static IEnumerable<string> GetRestartArguments(int step, string[] arguments)
    {
        var old = Array.IndexOf(arguments, FirstStepOption);
        // Drops the old option together with its value, which has to follow it, so that restarts
        // don't pile up steps. With step 7, "--walk a --from-step 3" becomes "--walk a --from-step
        // 7".
        var rest = old < 0 ? arguments : [.. arguments[..old], .. arguments[(old + 2)..]];
        return [.. rest, FirstStepOption, step.ToString(CultureInfo.InvariantCulture)];
    }

    private static Vector2 ParseSize(string text)
    {
        // The smaller side is checked against the lower limit and the larger one against the
        // upper, which covers both. "1280x720" passes; "8x600" fails since 8 is below 16, and
        // "1x2x3" since it has three parts.
        if (text.Split('x') is [var width, var height] && int.TryParse(width, out var x) && int.TryParse(height, out var y)
            && Math.Min(x, y) >= MinSideLength && Math.Max(x, y) <= MaxSideLength)
            return new Vector2(x, y);
        throw new FormatException($"\"{text}\" isn't a valid size; write it like 1280x720");
    }
}
