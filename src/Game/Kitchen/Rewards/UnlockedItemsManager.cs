using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;
using Game.WorldModel;

namespace Game.Kitchen.Rewards;

/// <summary>Brings the player's rewards back after the rooms had to begin anew. There are no rewards yet, so it has only to note that none are owed.</summary>
public sealed class UnlockedItemsManager : Component
{
    public bool FinishedSpawningObjects { get; private set; }

    /// <summary>The box with the rewards waits for the end of the introduction.</summary>
    public bool ShowAfterTutorialIntroduction { get; private set; }

    public void Initialize()
    {
        if (PlaceName.Here.IsSaved) Settings.SetFlag(StorageKeys.WAS_RESET, false);
        FinishedSpawningObjects = true;
    }

    public void EnableBox() { }
}
