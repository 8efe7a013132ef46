/*
 * Turns the gallery's arguments into an immutable set of options, starting from the defaults and
 * replacing one property per recognised argument. Read only records what was asked for; acting on
 * it is left to the caller. An unknown option, a missing value or an unusable address or code ends
 * the reading with an exception, so no partly read options are returned.
 */
namespace Backend;

/// <summary>The command-line options of the gallery program.</summary>
internal sealed record CommandLine
{
    public const string Help = """
        --data DIR                      the folder for all data; by default "family-gallery"
        --address http://0.0.0.0:8123   the address and port on which the gallery can be reached
        --code WORD                     the code that every game has to send, best several words without spaces
        --list                          lists all uploads with their ids, and saves their pictures as files
        --remove ID                     removes an upload permanently
        --help                          lists these options
        """;

    public string Folder { get; private init; } = "family-gallery";

    public string Address { get; private init; } = "http://0.0.0.0:8123";

    /// <summary>
    /// Empty means that no code word is needed, which is also how ClientAuthenticator treats it.
    /// </summary>
    public string Code { get; private init; } = "";

    public bool IsHelpRequested { get; private init; }

    public bool IsListRequested { get; private init; }

    /// <summary>
    /// Null unless a removal was requested.
    /// </summary>
    public string? IdToRemove { get; private init; }

    /// <exception cref="FormatException">An option is invalid. The gallery must not open then: it might lack its code word.</exception>
    /// <exception cref="NotSupportedException">The address begins with https.</exception>
    public static CommandLine Read(string[] arguments)
    {
        var options = new CommandLine();
        for (var i = 0; i < arguments.Length; i++)
        {
            var name = arguments[i];
            // Moves the loop's own index forward, so the value isn't read as an option afterwards.
            // With the single argument "--data", i becomes 1, which equals the length, and this
            // throws. Whatever follows counts as the value, even if it looks like an option.
            string Value() => ++i < arguments.Length ? arguments[i] : throw new FormatException($"{name} needs a value");
            // Each case copies the options read so far, so order doesn't matter between different
            // options, and the last one wins if an option is repeated.
            options = name switch
            {
                "--data" => options with { Folder = Value() },
                "--address" => options with { Address = ParseAddress(Value()) },
                "--code" => options with { Code = ParseCode(Value()) },
                "--list" => options with { IsListRequested = true },
                "--remove" => options with { IdToRemove = Value() },
                "--help" or "-h" => options with { IsHelpRequested = true },
                _ => throw new FormatException($"Unknown option {name}"),
            };
        }
        return options;
    }

    private static string ParseAddress(string text)
    {
        // Has to come before the check for a scheme, which would let an https address through
        // unchanged.
        if (text.StartsWith("https:", StringComparison.OrdinalIgnoreCase))
            throw new NotSupportedException("https isn't supported, see docs/gallery.md");
        return text.Contains("://", StringComparison.Ordinal) ? text : $"http://{text}"; // users often leave the scheme out
    }

    /// <summary>Checks the code word. Games send it in an HTTP header, where other characters get lost.</summary>
    private static string ParseCode(string text) =>
        text.All(char.IsAsciiLetterOrDigit) ? text : throw new FormatException("The code may only contain the letters a to z and digits");
}
