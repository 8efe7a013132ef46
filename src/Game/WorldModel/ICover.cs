using Engine.Objects;

namespace Game.WorldModel;

/// <summary>Makes its contents untouchable while it is closed. Examples are doors, and moving shelves that are out of sight.</summary>
public interface ICover : IDestroyable
{
    bool IsClosed { get; }

    /// <summary>Whether food behind the cover may be combined into a dish while it is open.</summary>
    bool AllowsRecipes { get; }

    /// <summary>Whether the contents are saved with the cover.</summary>
    bool KeepsContents => false;

    /// <summary>Tells the cover which container is behind it.</summary>
    void RegisterContainer(Container container) { }
}
