using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App.Navigation;
using Game.App.Storing;
using Game.Guided;
using Game.Kitchen.Collections;
using Game.Places.Saving;

namespace Game.Places;

/// <summary>Gives the player the rewards that were lost with a save file again, in a gift box in the next place that is opened.</summary>
public sealed class UnlockedItemsManager : Component
{
    private const string BOX_ADDRESS = "Unlocked Rewards Box";

    [Setup] private UnlockedCollectionsItemList unlockedCollectionItemList = null!;
    [Setup] private SceneObject position = null!;
    [Setup] private FileStorage fileStorage = null!;

    private UnlockedRewardsBox? unlockedRewardsBox;

    /// <summary>Whether the box has been created or isn't needed. The place isn't shown before that.</summary>
    public bool FinishedSpawningObjects { get; private set; }

    /// <summary>Whether the box stays closed until the introduction has ended.</summary>
    public bool ShowAfterTutorialIntroduction { get; private set; }

    protected override void OnDestroyed() => IntroductionFTUE.OnIntroductionFinishedEvent -= EnableBox;

    public void Initialize()
    {
        if (!PlaceName.Current.IsSaved || !Settings.GetFlag(StorageKeys.WAS_RESET)) FinishedSpawningObjects = true;
        else StartRoutine(SpawnBox());
    }

    /// <summary>Opens the box, if there is one that hasn't been opened yet.</summary>
    public void EnableBox()
    {
        IntroductionFTUE.OnIntroductionFinishedEvent -= EnableBox;
        if (unlockedRewardsBox.Alive() is { } box) StartRoutine(OpenBox(box));
        unlockedRewardsBox = null;
    }

    /// <summary>Opens the box and saves its contents. In a scene that isn't saved, the box appears again in the next place.</summary>
    private IEnumerator<Wait> OpenBox(UnlockedRewardsBox box)
    {
        yield return StartRoutine(box.EnableBox());
        if (Scenes.First<GameLogic>() is not { IsBuilt: true } gameLogic) yield break;
        // Written separately, the rewards could be lost or given twice if the process is killed in between.
        DataFile.WriteTogether(() =>
        {
            gameLogic.SaveDuringPlay();
            Settings.SetFlag(StorageKeys.WAS_RESET, false);
            Settings.Flush();
        });
    }

    private IEnumerator<Wait> SpawnBox()
    {
        try
        {
            var lostRewards = new List<string>();
            if (unlockedCollectionItemList.RewardsToSpawn is { Count: > 0 } rewardNames)
                yield return StartRoutine(LostRewards.Find(fileStorage, rewardNames, lostRewards));
            if (lostRewards.Count == 0)
            {
                Settings.SetFlag(StorageKeys.WAS_RESET, false);
                yield break;
            }
            var load = Assets.Instantiate(BOX_ADDRESS, parent: position);
            yield return load;
            if (load.Result?.Get<UnlockedRewardsBox>() is not { } box) yield break;
            var hasRewards = false;
            box.Initialize(lostRewards, () => hasRewards = true);
            yield return Wait.Until(() => hasRewards);
            unlockedRewardsBox = box;
            if (Scenes.First<TutorialManager>() is not { HasIntroduction: true } tutorialManager) yield break;
            ShowAfterTutorialIntroduction = true;
            IntroductionFTUE.OnIntroductionFinishedEvent += EnableBox;
            StartRoutine(EnableBoxAfter(tutorialManager));
        }
        finally { FinishedSpawningObjects = true; }
    }

    /// <summary>Opens the box when no tutorial is running any more. An introduction that is cancelled raises no event.</summary>
    private IEnumerator<Wait> EnableBoxAfter(TutorialManager tutorialManager)
    {
        var gameLogic = Scenes.First<GameLogic>();
        yield return Wait.Until(() => gameLogic is { CurrentState: GameLogic.GameState.Running } && !tutorialManager.IsBusy);
        EnableBox();
    }
}
