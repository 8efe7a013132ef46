using Engine.Objects;

namespace Engine.Platform;

/// <summary>What the engine needs to know of a game: how to begin, and the two questions of scripted play.</summary>
public interface IGame
{
    /// <summary>Stands on the window, and names the folder of what players make.</summary>
    string Title { get; }

    /// <summary>The key of the picture that stands for it on the desktop.</summary>
    string Icon { get; }

    string FirstScene { get; }

    /// <summary>Input is on: no curtain, no load, no film.</summary>
    bool IsReadyForInput { get; }

    /// <summary>What holds a thing: the table below a cup, the hand around it, the fridge around both. Null if it just is where it is.</summary>
    SceneObject? HolderOf(SceneObject thing);

    /// <summary>Content and stored data are open, no scene has begun yet.</summary>
    /// <param name="link">The address that the game was started with, if any.</param>
    void Start(string? link);

    /// <summary>Somebody opened a link while the game runs.</summary>
    void Follow(string link) { }
}
