using Engine.Objects;
using Game.Characters.Meeting;
using Game.Kitchen.Meals;
using Game.WorldModel;
using Game.WorldModel.Formats;
using Game.WorldModel.Snapping;

namespace Game.Characters;

// Holding and wearing items, and saving them.
public partial class Character
{
    /// <summary>Added to the sorting order of everything that the character holds or wears, to draw it in front of the body.</summary>
    public const int snappableSortingOrderOffset = SnapPoint.SortingOrderOnCharacter;

    public static readonly string holdObjectTriggerFormat = "Hold Object {0}";
    public static readonly string letGoOfObjectTriggerFormat = "Let Go Of Object {0}";

    private static readonly (string Hold, string LetGo)[] HandTriggers =
        [.. Enum.GetNames<HoldPoint.Hand>().Select(static hand =>
            (string.Format(holdObjectTriggerFormat, hand), string.Format(letGoOfObjectTriggerFormat, hand)))];

    private readonly HashSet<Snappable> snappables = [];
    private readonly HashSet<Snappable> holdables = []; // the snappables that are in the hands

    /// <summary>Raised when a character has taken an item into its hand.</summary>
    public static event Action<Character, SceneObject>? OnHoldEvent;

    /// <summary>Called when an item has come into the character's hand.</summary>
    /// <param name="shouldPlayAnimation">Whether the character plays its reaction to the item.</param>
    public void HoldObject(Snappable item, HoldPoint.Hand hand, bool shouldPlayAnimation)
    {
        StopSecondaryAnimationSystem();
        CloseHand(hand);
        if (item.Get<Mic>() is { } mic) InteractWithMic(mic, shouldSnapToMic: false);
        if (shouldPlayAnimation && item.Get<Edible>() is null && item.Get<Liquid>() is null) ReactTo(item.GetName());
        item.PlayHoldingAnimation(hand == HoldPoint.Hand.Left);
        AddSnappable(item);
        holdables.Add(item);
        OnHoldEvent.Raise(this, item.Object);
    }

    /// <summary>Called when an item has left the character's hand.</summary>
    public void LetGoOfObject(Snappable? item, HoldPoint.Hand hand, bool shouldPlayAnimation)
    {
        RestartSecondaryAnimationSystem();
        if (item is null || !snappables.Contains(item)) return;
        if (sfxPlayer is not null && item.Get<Mic>() is not null)
        {
            sfxPlayer.Stop();
            animator?.SetTrigger(stopTalkingTrigger);
        }
        if (animator is null) ReportNoAnimator();
        else if (Object.IsActive && shouldPlayAnimation)
        {
            animator.ResetTrigger(HandTriggers[(int)hand].Hold);
            animator.SetTrigger(HandTriggers[(int)hand].LetGo);
        }
        if (shouldPlayAnimation) item.PlayLeavingAnimation(hand == HoldPoint.Hand.Left);
        RemoveSnappable(item);
        holdables.Remove(item);
        if (CanPlaySecondaryAnimation) RestartSecondaryAnimationSystem();
    }

    public void Wear(Snappable wearable, WearPoint atWearPoint)
    {
        animator?.SetTrigger(atWearPoint.WearTrigger);
        AddSnappable(wearable);
    }

    public void TakeOffWearable(Snappable? wearable)
    {
        if (wearable is not null) RemoveSnappable(wearable);
    }

    /// <summary>Plays the animation of a character that appears in the room: a reaction to what it holds, or a hop.</summary>
    public void PlaySpawnAnimation()
    {
        var left = FindInHand(HoldPoint.Hand.Left);
        var right = FindInHand(HoldPoint.Hand.Right);
        if (left is not null) ReplayHolding(left, HoldPoint.Hand.Left, shouldPlayAnimation: true);
        if (right is not null) ReplayHolding(right, HoldPoint.Hand.Right, shouldPlayAnimation: left is not null);
        if (left is null) animator?.SetTrigger(spawnedTrigger);
    }

    /// <summary>Snaps everything that the character holds and wears, and everything that lies on these items.</summary>
    public void InitializeSnapPoints()
    {
        FindSnapPoints();
        foreach (var point in snapPoints) point.Initialize();
        foreach (var point in Object.AllBelow<SnapPoint>()) point.Initialize();
    }

    /// <summary>Returns records of everything that the character holds and wears, by the names of its snap points.</summary>
    public SnapPointData SerializeData(Func<Base, BaseData> getBaseData)
    {
        var data = new SnapPointData { snapPointMap = [] };
        foreach (var point in snapPoints)
            if (point.HasSnappables) data.snapPointMap[point.Object.Name] = point.SerializeData(getBaseData);
        return data;
    }

    public virtual IEnumerator<Wait> DeserializeRefs(CharacterData characterData, Action<BaseData, Action<Snappable?>> getSnappable)
    {
        if (characterData.snapPointDataMap?.GetValueOrDefault(GetName())?.snapPointMap is not { } held) yield break;
        foreach (var point in snapPoints)
            if (held.TryGetValue(point.Object.Name, out var data))
                yield return StartRoutine(point.DeserializeRefs(data, getSnappable, useName: true));
    }

    private void FindSnapPoints()
    {
        if (snapPoints.Count == 0) snapPoints = Object.AllBelow<CharacterSnapPoint>();
    }

    private void RestoreHoldingPoses()
    {
        foreach (var point in snapPoints)
        {
            foreach (var item in point.CurrentSnappables)
            {
                if (!snappables.Contains(item)) continue;
                if (point is WearPoint wearPoint) animator?.SetTrigger(wearPoint.WearTrigger);
                if (point is not HoldPoint { hand: var hand }) continue;
                CloseHand(hand);
                item.PlayHoldingAnimation(hand == HoldPoint.Hand.Left);
            }
        }
    }

    private void CloseHand(HoldPoint.Hand hand)
    {
        if (animator is null)
        {
            ReportNoAnimator();
            return;
        }
        animator.ResetTrigger(HandTriggers[(int)hand].LetGo);
        animator.SetTrigger(HandTriggers[(int)hand].Hold);
    }

    private Snappable? FindInHand(HoldPoint.Hand hand)
    {
        Snappable? held = null;
        foreach (var item in holdables)
            if (item.CurrentSnapPoint is HoldPoint point && point.hand == hand) held = item;
        return held;
    }

    private void ReplayHolding(Snappable item, HoldPoint.Hand hand, bool shouldPlayAnimation)
    {
        LetGoOfObject(item, hand, shouldPlayAnimation);
        HoldObject(item, hand, shouldPlayAnimation);
    }

    private void AddSnappable(Snappable item)
    {
        if (snappables.Add(item)) item.ChangeSortingOrderBy(snappableSortingOrderOffset);
        item.TurnOffZIndexAutoSort();
    }

    private void RemoveSnappable(Snappable item)
    {
        if (snappables.Remove(item)) item.ChangeSortingOrderBy(-snappableSortingOrderOffset);
        item.TurnOnZIndexAutoSort();
    }
}
