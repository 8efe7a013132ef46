using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Game.App.Screens;
using Game.Guided.Lessons;
using Game.Kitchen.Collections;
using Game.Picker;
using Game.WorldModel;
using Trellum.UI;
using Overlay = Trellum.UI.Overlay;

namespace Game.Kitchen.Rewards;

/// <summary>Congratulates on a full page and gives something for it, once all banners have gone by and no other screen is open.</summary>
public sealed class CollectionRewardPopup : Component, IDialog
{
    private const float Gap = 1.2f; // between presents that come together

    private static CollectionRewardPopup? waiting;

    [Setup] private CollectionsRewardDataList rewardDataList = null!;
    [Setup] private SceneObject rewardsButton = null!;
    [Setup] private SceneObject confirmButton = null!;
    [Setup] private TextTemplate completedText = null!;
    [Setup] private bool triggeredFromTutorial;

    private readonly List<SceneObject> rewardPrefabsToSpawn = []; // chosen and written down, but not given yet
    private Overlay overlay = null!;
    private Routine? queueing;
    private bool wasCollectionUnlocked;

    /// <summary>One was closed.</summary>
    public static event Action? OnCollectionRewardPopupDismissedEvent;

    /// <summary>The player took what was in one.</summary>
    public static event Action? OnRewardSpawnedEvent;

    /// <summary>The player took what was in this one.</summary>
    public event Action? onRewardCollectedEvent;

    /// <summary>A page is full, and the popup will come as soon as it can.</summary>
    public static bool IsWaitingToDisplay => waiting.Alive() is not null;

    protected override void OnCreated()
    {
        overlay = Get<Overlay>()!;
        overlay.OnDismissedEvent += OnDismissed;
        CollectionList.OnCollectionCompleted += OnCollectionListCompleted;
        GameLogic.OnGameSaveRequestedEvent += SpawnRewards;
    }

    protected override void OnDestroyed()
    {
        overlay.OnDismissedEvent -= OnDismissed;
        CollectionList.OnCollectionCompleted -= OnCollectionListCompleted;
        GameLogic.OnGameSaveRequestedEvent -= SpawnRewards;
    }

    void IDialog.Close() => SpawnCollectionReward();

    /// <summary>Takes out what is in it.</summary>
    [Operation]
    public void SpawnCollectionReward()
    {
        SpawnRewards();
        overlay.Dismiss();
        OnRewardSpawnedEvent.Raise();
        onRewardCollectedEvent.Raise();
    }

    /// <summary>A lesson that had this page filled is over.</summary>
    public void TriggerFromTutorial()
    {
        if (wasCollectionUnlocked) Show();
    }

    private void OnCollectionListCompleted(string collectionName)
    {
        if (rewardDataList.GetRandomRewardPrefab(collectionName, collectionCompleted: true) is { } reward) rewardPrefabsToSpawn.Add(reward);
        rewardsButton.Active = rewardPrefabsToSpawn.Count > 0;
        confirmButton.Active = !rewardsButton.Active;
        completedText.Reset().Replace("{x}", collectionName);
        wasCollectionUnlocked = true;
        if (triggeredFromTutorial) return;
        waiting = this;
        if (queueing is not { IsDone: false }) queueing = StartRoutine(ShowWhenItsTurnComes());
    }

    private IEnumerator<Wait> ShowWhenItsTurnComes()
    {
        yield return Wait.Frame; // the banner of the last star is only asked for after this
        yield return Attention.For(this, static () => CollectionItemNameDisplay.lastEnqueuedNameDisplay is null && !Foreground.IsTaken);
        Show();
    }

    private void Show()
    {
        ObjectPicker.CharacterInstance?.Hide();
        ObjectPicker.ObjectInstance?.Hide();
        waiting = null;
        Foreground.Take(this);
        overlay.Show();
    }

    private void OnDismissed()
    {
        Foreground.Leave(this);
        Attention.GiveUp(this);
        OnCollectionRewardPopupDismissedEvent.Raise();
    }

    /// <summary>They fall out in the middle of the view. Who leaves before taking them finds them there tomorrow: they count as given, and nobody would bring them again.</summary>
    private void SpawnRewards()
    {
        var middle = Camera.Main?.Object.Position.Flat() ?? default;
        for (var i = 0; i < rewardPrefabsToSpawn.Count; i++) rewardPrefabsToSpawn[i].Copy(new Vector3(middle + new Vector2(i * Gap, 0), 0)).Get<Draggable>()?.Spawned();
        rewardPrefabsToSpawn.Clear();
    }
}
