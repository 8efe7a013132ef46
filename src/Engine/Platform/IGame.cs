using Engine.Objects;

namespace Engine.Platform;

/// <summary>A game that the engine can run. Scripted play uses <see cref="IsReadyForInput"/> and <see cref="HolderOf"/>.</summary>
public interface IGame
{
    /// <summary>The title of the window, and the name of the default data folder.</summary>
    string Title { get; }

    /// <summary>The key of the picture for the window's icon.</summary>
    string Icon { get; }

    string FirstScene { get; }

    /// <summary>Whether the player can play now, and no curtain, loading screen or film prevents it.</summary>
    bool IsReadyForInput { get; }

    /// <summary>Returns the object that holds a thing, such as a table, a hand or a fridge; null if nothing does.</summary>
    SceneObject? HolderOf(SceneObject thing);

    /// <summary>Starts the game. Content and saved data can be read, and no scene has been loaded yet.</summary>
    /// <param name="link">The link that the game was started with, or null.</param>
    void Start(string? link);

    /// <summary>Follows a link that was opened while the game is running.</summary>
    void Follow(string link) { }
}
