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

    protected override void OnDestroyed() => IntroductionFTUE.OnIntroductionFinishedEvent -= EnableBox;

    public void Initialize()
    {
        if (!PlaceName.Here.IsSaved || !Settings.GetFlag(StorageKeys.WAS_RESET)) FinishedSpawningObjects = true;
        else StartRoutine(SpawnBox());
    }

    /// <summary>Opens the box, once.</summary>
    public void EnableBox()
    {
        IntroductionFTUE.OnIntroductionFinishedEvent -= EnableBox;
        if (unlockedRewardsBox.Alive() is not { } box) return;
        box.EnableBox();
        unlockedRewardsBox = null;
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
            if (!IsIntroductionToCome) yield break;
            ShowAfterTutorialIntroduction = true;
            IntroductionFTUE.OnIntroductionFinishedEvent += EnableBox;
        }
        finally { FinishedSpawningObjects = true; }
    }

    /// <summary>Others than the place's first words may never come today.</summary>
    private static bool IsIntroductionToCome => Scenes.First<TutorialManager>() is { HasIntroduction: true };
}
