using System.Numerics;

namespace Engine.Platform;

/// <summary>How a game is to be started.</summary>
public sealed record GameOptions
{
    /// <summary>What a game has that nobody looks at, and a window at least.</summary>
    public static readonly Vector2 UsualSize = new(1280, 720);

    /// <summary>Where players' things are kept; the usual place of the system if null.</summary>
    public string? DataFolder { get; init; }

    /// <summary>Where content is taken from, the first folder first.</summary>
    public IReadOnlyList<string> ContentFolders { get; init; } = [];

    /// <summary>Width and height in pixels; null for what suits the screen.</summary>
    public Vector2? Size { get; init; }

    /// <summary>Another scene to begin with.</summary>
    public string? Scene { get; init; }

    /// <summary>An address that leads to a place in the game.</summary>
    public string? Link { get; init; }

    /// <summary>Where a walk puts pictures of the screen.</summary>
    public string PictureFolder { get; init; } = ".";
}
