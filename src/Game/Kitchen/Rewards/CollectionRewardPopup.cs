using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Game.App.Screens;
using Game.Characters;
using Game.Kitchen.Collections;
using Game.WorldModel;
using Trellum.UI;
using Overlay = Trellum.UI.Overlay;

namespace Game.Kitchen.Rewards;

/// <summary>Congratulates on a full page and gives something for it, once all banners have gone by and no other screen is open.</summary>
public sealed class CollectionRewardPopup : Component, IDialog
{
    private const float Gap = 1.2f; // between presents that come together
    private const float TimeToLook = 2; // at what fell out, before anybody else wants to be seen

    private static CollectionRewardPopup? waiting;

    [Setup] private CollectionsRewardDataList rewardDataList = null!;
    [Setup] private SceneObject rewardsButton = null!;
    [Setup] private SceneObject confirmButton = null!;
    [Setup] private TextTemplate completedText = null!;
    [Setup] private bool triggeredFromTutorial;

    private readonly List<SceneObject> rewardsToSpawn = []; // chosen and written down, but not given yet
    private Overlay overlay = null!;
    private Routine? queueing;
    private Routine? looking;
    private bool wasCollectionUnlocked;

    /// <summary>One was closed.</summary>
    public static event Action? OnCollectionRewardPopupDismissedEvent;

    /// <summary>A present lies ready. The full page is written down already: if the room isn't saved now, nobody will ever bring it again.</summary>
    public static event Action? OnRewardChosenEvent;

    /// <summary>The player took what was in one.</summary>
    public static event Action? OnRewardSpawnedEvent;

    /// <summary>The player took what was in this one.</summary>
    public event Action? onRewardCollectedEvent;

    /// <summary>A page is full, and the popup will come as soon as it can.</summary>
    public static bool IsWaitingToDisplay => waiting.Alive() is not null;

    /// <summary>Presents that sleep in the room until they are taken. They count as given, so who saves the room must not forget them.</summary>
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

    /// <summary>Takes out what is in it.</summary>
    [Operation]
    public void SpawnCollectionReward()
    {
        SpawnRewards();
        overlay.Dismiss();
        OnRewardSpawnedEvent.Raise();
        Scenes.First<DragCoordinator>()?.DropObject();
        onRewardCollectedEvent.Raise();
    }

    /// <summary>They fall out near the middle of the view. Who leaves before taking them finds them there tomorrow.</summary>
    public void SpawnRewards()
    {
        for (var i = 0; i < rewardsToSpawn.Count; i++)
        {
            if (rewardsToSpawn[i].Alive() is not { } present) continue;
            present.Active = true;
            Arrival.Put(present, PlaceOf(i));
            present.Get<Draggable>()?.Spawned();
        }
        rewardsToSpawn.Clear();
    }

    /// <summary>A lesson that had this page filled is over.</summary>
    public void TriggerFromTutorial()
    {
        if (wasCollectionUnlocked) Show();
    }

    private void OnCollectionListCompleted(string collectionName)
    {
        if (rewardDataList.GetRandomRewardPrefab(collectionName, collectionCompleted: true) is { } reward) LayReady(reward);
        rewardsButton.Active = rewardsToSpawn.Count > 0;
        confirmButton.Active = !rewardsButton.Active;
        CollectionLook.WriteTitle(collectionName, title => completedText.Reset().Replace("{x}", title));
        wasCollectionUnlocked = true;
        if (triggeredFromTutorial) return;
        waiting = this;
        if (queueing is not { IsDone: false }) queueing = StartRoutine(ShowWhenItsTurnComes());
    }

    private IEnumerator<Wait> ShowWhenItsTurnComes()
    {
        yield return Wait.Frame; // the banner of the last star is only asked for after this
        OnRewardChosenEvent.Raise();
        yield return Wait.While(() => looking is { IsDone: false }); // at the present for the page before
        yield return Attention.For(this, static () => CollectionItemNameDisplay.lastEnqueuedNameDisplay is null && !Foreground.IsTaken);
        Show();
    }

    private void Show()
    {
        Foreground.Clear();
        waiting = null;
        Foreground.Take(this);
        overlay.Show();
    }

    private void OnDismissed()
    {
        Foreground.Leave(this);
        looking = StartRoutine(LetLook());
        OnCollectionRewardPopupDismissedEvent.Raise();
    }

    private IEnumerator<Wait> LetLook()
    {
        yield return Wait.Seconds(TimeToLook);
        Attention.GiveUp(this);
    }

    private void LayReady(SceneObject reward)
    {
        var present = reward.Copy(PlaceOf(rewardsToSpawn.Count));
        present.Active = false;
        rewardsToSpawn.Add(present);
    }

    private static Vector3 PlaceOf(int number) => new((Camera.Main?.Object.Position.Flat() ?? default) + new Vector2(number * Gap, 0), 0);
}
