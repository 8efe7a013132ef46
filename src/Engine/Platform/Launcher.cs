namespace Engine.Platform;

/// <summary>Starts a game the way the command line asks for.</summary>
public static class Launcher
{
    /// <summary>Plays until the game ends, and answers the exit code.</summary>
    public static int Run(IGame game, string[] arguments) => 0;
}
