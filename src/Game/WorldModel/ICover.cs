using Engine.Objects;

namespace Game.WorldModel;

/// <summary>Shuts things away, so that nobody can touch them: a door, or a shelf that has left its window.</summary>
public interface ICover : IMortal
{
    bool IsShut { get; }

    /// <summary>Whether food may become a dish in there while it is open.</summary>
    bool AllowsRecipes { get; }

    /// <summary>Whether what lies behind it is saved with it.</summary>
    bool KeepsContents => false;

    /// <summary>This is what lies behind it.</summary>
    void RegisterContainer(Container container) { }
}
