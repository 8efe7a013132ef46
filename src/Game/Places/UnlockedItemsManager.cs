using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App.Navigation;
using Game.App.Storing;
using Game.Guided;
using Game.Kitchen.Collections;
using Game.Places.Saving;
using Game.WorldModel;

namespace Game.Places;

/// <summary>Brings the player's rewards back after a room had to begin anew: in a gift box, in the next room that is opened.</summary>
public sealed class UnlockedItemsManager : Component
{
    private const string BOX_ADDRESS = "Unlocked Rewards Box";

    [Setup] private UnlockedCollectionsItemList unlockedCollectionItemList = null!;
    [Setup] private SceneObject position = null!;
    [Setup] private FileStorage fileStorage = null!;

    private UnlockedRewardsBox? unlockedRewardsBox;

    /// <summary>The room may open.</summary>
    public bool FinishedSpawningObjects { get; private set; }

    /// <summary>The box waits for the end of the introduction.</summary>
    public bool ShowAfterTutorialIntroduction { get; private set; }

    public void Initialize()
    {
        if (!PlaceName.Here.IsSaved || !Settings.GetFlag(StorageKeys.WAS_RESET)) FinishedSpawningObjects = true;
        else if (Scenes.First<TutorialManager>() is { HasIntroduction: true } lessons)
        {
            FinishedSpawningObjects = ShowAfterTutorialIntroduction = true;
            StartRoutine(BringBoxAfterIntroduction(lessons));
        }
        else StartRoutine(SpawnBox());
    }

    /// <summary>Opens the box, once.</summary>
    public void EnableBox()
    {
        if (unlockedRewardsBox.Alive() is { } box) StartRoutine(OpenBox(box));
        unlockedRewardsBox = null;
    }

    /// <summary>Who leaves before all of it is saved is brought another box.</summary>
    private static IEnumerator<Wait> OpenBox(UnlockedRewardsBox box)
    {
        yield return box.EnableBox();
        Scenes.First<GameLogic>()?.SaveInPassing();
        Settings.SetFlag(StorageKeys.WAS_RESET, false);
    }

    private IEnumerator<Wait> SpawnBox()
    {
        try
        {
            var rewards = new List<string>();
            if (unlockedCollectionItemList.RewardsToSpawn is { Count: > 0 } given) yield return StartRoutine(LostThings.Find(fileStorage, given, rewards));
            if (rewards.Count == 0)
            {
                Settings.SetFlag(StorageKeys.WAS_RESET, false);
                yield break;
            }
            var made = Assets.Instantiate(BOX_ADDRESS, parent: position);
            yield return made;
            if (made.Result?.Get<UnlockedRewardsBox>() is not { } box) yield break;
            box.Object.SetParent(null);
            box.Get<Draggable>()?.Spawned();
            var hasRewards = false;
            box.Initialize(rewards, () => hasRewards = true);
            yield return Wait.Until(() => hasRewards);
            unlockedRewardsBox = box;
        }
        finally { FinishedSpawningObjects = true; }
    }

    /// <summary>Whether the player hears it to its end or not. Before that there is no box: who left in the middle would find it tomorrow, empty.</summary>
    private IEnumerator<Wait> BringBoxAfterIntroduction(TutorialManager lessons)
    {
        yield return Wait.Until(() => lessons.IsBusy); // it begins when the curtain is open
        yield return Wait.While(() => lessons.IsBusy);
        yield return StartRoutine(SpawnBox());
        EnableBox();
    }
}
