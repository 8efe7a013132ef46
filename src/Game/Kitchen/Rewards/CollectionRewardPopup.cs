using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Game.App.Cameras;
using Game.App.Screens;
using Game.Characters;
using Game.Kitchen.Collections;
using Game.WorldModel;
using Trellum.UI;
using Overlay = Trellum.UI.Overlay;

namespace Game.Kitchen.Rewards;

/// <summary>
/// Congratulates the player on a complete collection and gives a reward, when all banners are gone and no other screen is open.
/// </summary>
public sealed class CollectionRewardPopup : Component, IDialog
{
    private const float Gap = 1.2f; // between rewards that are given together
    private const float NextPopupDelay = 2; // seconds in which the player can look at the rewards

    private static CollectionRewardPopup? waitingPopup;

    [Setup] private CollectionsRewardDataList rewardDataList = null!;
    [Setup] private SceneObject rewardsButton = null!;
    [Setup] private SceneObject confirmButton = null!;
    [Setup] private TextTemplate completedText = null!;
    [Setup] private bool triggeredFromTutorial;

    private readonly List<SceneObject> rewardsToSpawn = []; // chosen and saved, but not given yet
    private Overlay overlay = null!;
    private Routine? showRoutine;
    private Routine? pauseRoutine;
    private bool wasCollectionUnlocked;

    /// <summary>Raised when a popup was closed.</summary>
    public static event Action? OnCollectionRewardPopupDismissedEvent;

    /// <summary>
    /// Raised when a reward has been created. The room has to be saved now:
    /// the collection counts as complete, so the reward wouldn't come again.
    /// </summary>
    public static event Action? OnRewardChosenEvent;

    /// <summary>Raised when the player has taken a reward out of its box.</summary>
    public static event Action? OnRewardSpawnedEvent;

    /// <summary>Raised when the player has taken the reward out of this popup's box.</summary>
    public event Action? onRewardCollectedEvent;

    /// <summary>Whether a collection is complete, and the popup will be shown as soon as possible.</summary>
    public static bool IsWaitingToDisplay => waitingPopup.Alive() is not null;

    /// <summary>Inactive rewards that the player hasn't taken yet. They count as given, and have to be saved with the room.</summary>
    public IReadOnlyList<SceneObject> RewardsToSpawn => rewardsToSpawn;

    protected override void OnCreated()
    {
        overlay = Get<Overlay>()!;
        overlay.OnDismissedEvent += OnDismissed;
        CollectionList.OnCollectionCompleted += OnCollectionListCompleted;
    }

    protected override void OnDestroyed()
    {
        overlay.OnDismissedEvent -= OnDismissed;
        CollectionList.OnCollectionCompleted -= OnCollectionListCompleted;
    }

    void IDialog.Close() => SpawnCollectionReward();

    /// <summary>Gives the rewards and closes the popup.</summary>
    [Operation]
    public void SpawnCollectionReward()
    {
        SpawnRewards();
        overlay.Dismiss();
        OnRewardSpawnedEvent.Raise();
        Scenes.First<DragCoordinator>()?.DropObject();
        onRewardCollectedEvent.Raise();
    }

    /// <summary>
    /// Drops the rewards near the middle of the view. If the player leaves before that, they are in the room at the next visit.
    /// </summary>
    public void SpawnRewards()
    {
        for (var i = 0; i < rewardsToSpawn.Count; i++)
        {
            if (rewardsToSpawn[i].Alive() is not { } reward) continue;
            reward.Active = true;
            FreePlaceFinder.PlaceInView(reward, GetPosition(i));
            reward.Get<Draggable>()?.Spawned();
        }
        rewardsToSpawn.Clear();
    }

    /// <summary>Shows the popup at the end of a tutorial, if the player has completed a collection in it.</summary>
    public void TriggerFromTutorial()
    {
        if (wasCollectionUnlocked) Show();
    }

    private void OnCollectionListCompleted(string collectionName)
    {
        if (rewardDataList.GetRandomRewardPrefab(collectionName, collectionCompleted: true) is { } reward) CreateReward(reward);
        rewardsButton.Active = rewardsToSpawn.Count > 0;
        confirmButton.Active = !rewardsButton.Active;
        CollectionLook.LoadTitle(collectionName, title => completedText.Reset().Replace("{x}", title));
        wasCollectionUnlocked = true;
        if (triggeredFromTutorial) return;
        waitingPopup = this;
        if (showRoutine is not { IsDone: false }) showRoutine = StartRoutine(ShowWhenPossible());
    }

    private IEnumerator<Wait> ShowWhenPossible()
    {
        yield return Wait.Frame; // the banner for the last star is only requested after this
        OnRewardChosenEvent.Raise();
        yield return Wait.While(() => pauseRoutine is { IsDone: false }); // the player still looks at the previous reward
        yield return AttentionQueue.WaitForTurn(
            this, static () => CollectionItemNameDisplay.lastEnqueuedNameDisplay is null && !Foreground.IsTaken);
        Show();
    }

    private void Show()
    {
        Foreground.Clear();
        waitingPopup = null;
        Camera.Main?.Get<CameraZoom>()?.ResetZoom(); // outdoors, the reward would fall out of the closer view
        Foreground.Take(this);
        overlay.Show();
    }

    private void OnDismissed()
    {
        Foreground.Leave(this);
        pauseRoutine = StartRoutine(WaitBeforeNextPopup());
        OnCollectionRewardPopupDismissedEvent.Raise();
    }

    private IEnumerator<Wait> WaitBeforeNextPopup()
    {
        yield return Wait.Seconds(NextPopupDelay);
        AttentionQueue.Release(this);
    }

    private void CreateReward(SceneObject template)
    {
        var reward = template.Copy(GetPosition(rewardsToSpawn.Count));
        reward.Active = false;
        rewardsToSpawn.Add(reward);
    }

    private static Vector3 GetPosition(int index) =>
        new((Camera.Main?.Object.Position.Flat() ?? default) + new Vector2(index * Gap, 0), 0);
}
