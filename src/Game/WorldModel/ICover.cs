namespace Game.WorldModel;

/// <summary>Shuts things away, so that nobody can touch them: a door, or a shelf that has left its window.</summary>
public interface ICover
{
    bool IsShut { get; }

    /// <summary>Whether food may become a dish in there while it is open.</summary>
    bool AllowsRecipes { get; }
}
