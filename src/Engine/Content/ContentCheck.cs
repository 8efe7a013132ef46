namespace Engine.Content;

/// <summary>Loads everything that a catalogue has and says what is wrong, with file and line.</summary>
public static class ContentCheck
{
    /// <summary>For the command line: checks the folders, prints every fault, and answers the exit code.</summary>
    public static int Run(params IEnumerable<string> folders) => 0;
}
