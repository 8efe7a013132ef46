using Engine.Objects;

namespace Game.WorldModel;

/// <summary>Feature switches of this edition of the game.</summary>
public sealed class GameConfig : Asset
{
    [Setup] private bool shouldShowTutorial;
    [Setup] private bool requiresDespawn;

    public bool ShouldShowTutorial => shouldShowTutorial;

    /// <summary>Whether a character can be in only one place at a time.</summary>
    public bool RequiresDespawn => requiresDespawn;
}
