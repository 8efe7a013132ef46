using System.Reflection;

namespace Game.App.Services;

/// <summary>The game's identifier and version.</summary>
public static class Packaging
{
    /// <summary>Identifies the game in the store.</summary>
    public const string Identifier = "com.brisklet.vessasworld";

    /// <summary>The version, such as 1.0.0.</summary>
    public static string Version { get; } =
        typeof(Packaging).Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>()!.InformationalVersion;
}
