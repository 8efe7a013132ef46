using System.Reflection;

namespace Game.App.Services;

/// <summary>What the game was packed as.</summary>
public static class Packaging
{
    /// <summary>Tells it from other games in the store.</summary>
    public const string Identifier = "com.brisklet.vessasworld";

    /// <summary>Such as 1.0.0.</summary>
    public static string Version { get; } = typeof(Packaging).Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>()!.InformationalVersion;
}
