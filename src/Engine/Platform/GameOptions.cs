using System.Numerics;

namespace Engine.Platform;

/// <summary>The options for starting a game.</summary>
public sealed record GameOptions
{
    /// <summary>The size of a game without a window. On an ordinary screen, windows have at least this size.</summary>
    public static readonly Vector2 DefaultSize = new(1280, 720);

    /// <summary>The folder for players' data; null for the system's default.</summary>
    public string? DataFolder { get; init; }

    /// <summary>The folders of content. Earlier ones override later ones.</summary>
    public IReadOnlyList<string> ContentFolders { get; init; } = [];

    /// <summary>Width and height in pixels; null for a size that suits the screen.</summary>
    public Vector2? Size { get; init; }

    /// <summary>The scene to start with; null for the game's first scene.</summary>
    public string? Scene { get; init; }

    /// <summary>A link to a place in the game, or null.</summary>
    public string? Link { get; init; }

    /// <summary>The folder for the screenshots of a walk.</summary>
    public string PictureFolder { get; init; } = ".";
}
