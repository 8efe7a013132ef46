using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Game.App;
using Game.App.Touch;
using Game.WorldModel.Formats;
using Game.WorldModel.Saving;

namespace Game.WorldModel.Snapping;

/// <summary>
/// A place to which suitable items snap, such as a seat, a slot on a shelf or a hook.
/// Both this class and <see cref="Snappable"/> can begin a snap; each then calls the other once.
/// </summary>
public class SnapPoint : Component
{
    /// <summary>How far in front of a character everything is drawn that it holds and wears, and whatever lies on that.</summary>
    protected internal const int SortingOrderOnCharacter = 50;

    [Setup] private SnapChannel? snapChannel;
    [Setup] private AssetReference<SnapChannel> snapChannelAssetRef;
    [Setup] private bool shouldParentSnappable;
    [Setup] private bool shouldRescaleSnappable = true;
    [Setup] private bool shouldRotateSnappable = true;
    [Setup] private bool canSnapMultiple;
    [Setup] private bool oneTimeSnap;
    [Setup] private bool allowReplacement;
    [Setup] private bool isMobile;
    [Setup] private List<Snappable> currentSnappables = [];
    [Setup] private bool shouldSetOrderInLayer;
    [Setup] private int snappedOrderInLayer = -1;
    [Setup] private float snapProximityThreshold = 2.5f;
    [Setup] protected bool shouldLerpSnappables = true;

    /// <summary>
    /// Characters dropped in this area snap to the point, however far away it is: from the foot of a bed to the pillow. Items don't.
    /// </summary>
    [Setup] private Collider? area;

    private readonly Dictionary<Snappable, Action> destroyedHandlers = [];
    private Base? parentBase;
    private bool isSettingSnappable;
    private bool hasSnappedOnce;
    private bool isSnappingOn = true;
    private bool hasInitialized;
    private bool hasChangedOrder;

    public static event Action<SnapPoint>? OnEnabledEvent;
    public static event Action<SnapPoint>? OnDisabledEvent;

    public event Action? OnSnappedEvent;
    public event Action? OnUnsnappedEvent;

    public SnapChannel? Channel => snapChannel;

    public float SnapProximityThresholdSquared => snapProximityThreshold * snapProximityThreshold;

    public bool IsInArea(Snappable snappable) =>
        area?.Contains(snappable.SnappingPosition.Flat()) == true && snappable.Get<ICharacter>() is not null;

    /// <summary>Whether the point is behind a closed cover, such as a door, and so can't be used.</summary>
    internal bool IsCovered { get; set; }

    /// <summary>Whether anything at all can snap to the point at the moment.</summary>
    public bool IsAvailable => isSnappingOn && !IsCovered && (canSnapMultiple || allowReplacement || !HasSnappables);

    public bool HasSnappables
    {
        get
        {
            foreach (var held in currentSnappables)
                if (!held.IsDestroyed) return true;
            return false;
        }
    }

    public IReadOnlyList<Snappable> CurrentSnappables => currentSnappables;

    public bool HasSnappedOnce => hasSnappedOnce;

    protected override void OnCreated()
    {
        RegisterEventHandlers();
        if (snapChannelAssetRef.IsValid) snapChannelAssetRef.Load().Then(channel => snapChannel = channel ?? snapChannel);
    }

    protected override void OnEnabled() => OnEnabledEvent.Raise(this);

    protected override void OnDisabled() => OnDisabledEvent.Raise(this);

    protected override void OnDestroyed() => DeregisterEventHandlers();

    public virtual void RegisterEventHandlers() => World.OnWorldReadyEvent += Initialize;

    public virtual void DeregisterEventHandlers() => World.OnWorldReadyEvent -= Initialize;

    /// <summary>Makes sure that the item is removed from the point when it is destroyed.</summary>
    public virtual void RegisterEventHandlersForSnappable(Snappable? snappable)
    {
        if (snappable is null || destroyedHandlers.ContainsKey(snappable)) return;
        var handler = () => Unsnap(snappable, false, true);
        destroyedHandlers[snappable] = handler;
        snappable.OnDestroyedEvent += handler;
    }

    public virtual void DeregisterEventHandlersForSnappable(Snappable? snappable)
    {
        if (snappable is not null && destroyedHandlers.Remove(snappable, out var handler)) snappable.OnDestroyedEvent -= handler;
    }

    /// <summary>Snaps the items that the scene or a save has put here. Has an effect only once.</summary>
    public void Initialize()
    {
        if (hasInitialized) return;
        parentBase = FindAbove<Base>();
        // A damaged save file may contain an item twice. It stays on its first point, and can't snap to one that it carries itself.
        currentSnappables.RemoveAll(held =>
            held.IsDestroyed || Object.IsBelow(held.Object) || (held.CurrentSnapPoint is { } other && other != this));
        if (!canSnapMultiple) DropAllButFirst();
        foreach (var held in currentSnappables.ToArray())
            if (held.Object.IsActive) Snap(held, snapAnyway: true, shouldLerp: false);
        hasInitialized = true;
    }

    public virtual void Snap(Snappable? snappable) => Snap(snappable, snapAnyway: false, shouldLerp: true);

    /// <param name="snapAnyway">Whether to snap the item even if it is already on the point.</param>
    /// <param name="shouldLerp">Whether the item glides to the point, if the point allows that.</param>
    public virtual void Snap(Snappable? snappable, bool snapAnyway, bool shouldLerp)
    {
        if (IsUsedUp || isSettingSnappable) return;
        if (FindFirstHeld(except: snapAnyway ? snappable : null) is { } held && CanBeReplacedBy(held, snappable)) Displace(held, snappable);
        if (snappable is not { IsDestroyed: false } || (Contains(snappable) && !snapAnyway)) return;

        isSettingSnappable = true;
        ChangeOwnOrder(true);
        if (IsOnHeldItem) snappable.ChangeSortingOrderBy(SortingOrderOnCharacter);
        if (!Contains(snappable)) currentSnappables.Add(snappable);
        Attach(snappable, shouldLerp && shouldLerpSnappables);
        snappable.SetSnapPoint(this, false);
        RegisterEventHandlersForSnappable(snappable);
        OnSnappedEvent.Raise();
        isSettingSnappable = false;
    }

    public virtual void Unsnap(Snappable? snappable, bool shouldAnimateSnappable, bool isDestroying)
    {
        if (snappable is null) return;
        if (!isDestroying) Detach(snappable, shouldAnimateSnappable);
        currentSnappables.Remove(snappable);
        if (!HasSnappables) ChangeOwnOrder(false);
        DeregisterEventHandlersForSnappable(snappable);
        OnUnsnappedEvent.Raise();
        if (oneTimeSnap) hasSnappedOnce = true;
    }

    /// <summary>Lets all items on the point fall.</summary>
    [Operation]
    public void UnsnapAll()
    {
        foreach (var held in currentSnappables.ToArray())
        {
            held.Unsnap(wasDisplaced: false);
            held.Get<Draggable>()?.Fall();
        }
    }

    /// <summary>Taps all items on the point. A pot on a stove starts to cook, for example.</summary>
    [Operation]
    public void TapAll()
    {
        foreach (var held in currentSnappables.ToArray()) held.Alive()?.Get<Tappable>()?.Tap();
    }

    [Operation]
    public void DestroyAll()
    {
        foreach (var held in currentSnappables.ToArray())
        {
            held.Unsnap(wasDisplaced: false);
            held.Object.Destroy();
        }
    }

    public void ChangeSortingOrderBy(int changeInOrder)
    {
        foreach (var sprite in Object.AllBelow<Sprite>()) sprite.Order += changeInOrder;
    }

    /// <summary>Whether there is room for an item.</summary>
    /// <param name="canReplaceOthers">Whether the item may take the place of another one, which then falls.</param>
    public bool HasRoomFor(Snappable snappable, bool canReplaceOthers) =>
        isSnappingOn && !IsCovered && !IsUsedUp
            && (canSnapMultiple || FindFirstHeld(except: snappable) is not { } held
                || (canReplaceOthers && CanBeReplacedBy(held, snappable)));

    public bool Contains(Snappable snappable) => currentSnappables.Contains(snappable);

    public bool HasSnapped(Snappable snappable) => Contains(snappable);

    [Operation]
    public void EnableSnapping() => isSnappingOn = true;

    [Operation]
    public void DisableSnapping() => isSnappingOn = false;

    /// <summary>Puts items that are still gliding to the point there at once. Needed before the point itself moves.</summary>
    public void EnsureSnappableNotLerping()
    {
        foreach (var held in currentSnappables)
        {
            if (held.Alive()?.Get<Base>() is not { IsLerping: true }) continue;
            held.StopLerping();
            held.SetSnapPosition(Object.Position, isSnapPointMobile: true, shouldLerp: false);
        }
    }

    public Base? GetParentBase() => parentBase = parentBase.Alive() ?? FindAbove<Base>();

    public void SetSortingLayerOnSnappables(string? layer)
    {
        if (string.IsNullOrWhiteSpace(layer)) return;
        foreach (var held in currentSnappables) held.Alive()?.SetSortingLayer(layer);
    }

    public virtual SnapPointData SerializeData(Func<Base, BaseData> getBaseData)
    {
        var data = new SnapPointData { name = Object.Name, snappablesData = [], hasSnappedOnce = hasSnappedOnce };
        foreach (var held in currentSnappables)
            if (IsSaved(held) && held.Get<Base>() is { } itemBase) data.snappablesData.Add(getBaseData(itemBase));
        return data;
    }

    /// <summary>Restores the items from a save. <see cref="Initialize"/> snaps them when the whole scene has been restored.</summary>
    public virtual IEnumerator<Wait> DeserializeRefs(SnapPointData data, Action<BaseData, Action<Snappable?>> getSnappable, bool useName)
    {
        hasSnappedOnce = data.hasSnappedOnce;
        currentSnappables.RemoveAll(IsSaved);
        if (data.snappablesData is not { Count: > 0 } records) yield break;

        var restoredCount = 0;
        foreach (var record in records)
        {
            getSnappable(record, snappable =>
            {
                restoredCount++;
                if (snappable is not { IsDestroyed: false }) return;
                currentSnappables.Add(snappable);
                snappable.Object.Position = Object.Position;
            });
        }
        yield return Wait.Until(() => restoredCount >= records.Count);
    }

    /// <summary>Whether an item is saved with the point. One without an id belongs to the scene or the furniture.</summary>
    private static bool IsSaved(Snappable held) => held.Alive()?.Get<Serialized>() is not null;

    /// <summary>Whether the point accepts only one item ever, and that has left.</summary>
    private bool IsUsedUp => oneTimeSnap && hasSnappedOnce;

    /// <summary>
    /// Whether an item makes room for the next one. On some points it always does. On all points, items make room for characters.
    /// </summary>
    private bool CanBeReplacedBy(Snappable held, Snappable? newItem) =>
        allowReplacement || (newItem?.Get<ICharacter>() is not null && held.Get<ICharacter>() is null);

    /// <summary>Whether the point is a part of a character's body, such as a hand.</summary>
    protected virtual bool IsPartOfCharacter => false;

    /// <summary>Whether the point is on something that a character carries or wears.</summary>
    private bool IsOnHeldItem => !IsPartOfCharacter && FindAbove<ICharacter>() is not null;

    /// <summary>Lets all items but the first fall. An older version of the game may have saved more than fit.</summary>
    private void DropAllButFirst()
    {
        while (currentSnappables.Count > 1)
        {
            currentSnappables[^1].Get<Draggable>()?.Fall();
            currentSnappables.RemoveAt(currentSnappables.Count - 1);
        }
    }

    private static void Displace(Snappable held, Snappable? newItem)
    {
        var isCharacter = held.Get<ICharacter>() is not null;
        // On the seat, an item would lie in the character's lap. Beside a swing, a character would stand on a shelf.
        if (isCharacter || newItem?.Get<ICharacter>() is not null) held.Get<Draggable>()?.FallToFloorNext();
        held.Unsnap(wasDisplaced: true);
        // In front of a swing, a character would hide what sits there now.
        if (isCharacter) held.Get<Draggable>()?.StepAside();
    }

    private Snappable? FindFirstHeld(Snappable? except)
    {
        foreach (var held in currentSnappables)
            if (!held.IsDestroyed && held != except) return held;
        return null;
    }

    private void Attach(Snappable snappable, bool isGliding)
    {
        if (shouldParentSnappable) snappable.SnappableTransform.SetParent(Object);
        if (snappable.Get<ICharacter>() is null) snappable.TurnOffZIndexAutoSort();
        // The point itself may be moving, for example on a falling plate.
        snappable.SetSnapPosition(Object.Position, isMobile || FindAbove<Draggable>() is not null, isGliding);
        if (shouldRescaleSnappable) snappable.ResetLocalScale();
        if (shouldRotateSnappable) snappable.ResetRotation();
        if (!isGliding) snappable.PlaySnapAnimation();
    }

    private void Detach(Snappable snappable, bool shouldAnimate)
    {
        snappable.TurnOnZIndexAutoSort();
        if (shouldParentSnappable)
        {
            var snappableTransform = snappable.SnappableTransform;
            snappableTransform.SetParent(null);
            snappableTransform.Angle = 0;
            snappable.SnappableTransform = snappableTransform;
        }
        if (shouldRescaleSnappable) snappable.ResetLocalScale();
        if (shouldRotateSnappable) snappable.ResetRotation();
        if (!shouldLerpSnappables && shouldAnimate) snappable.PlayUnsnapAnimation();
        if (IsOnHeldItem) snappable.ChangeSortingOrderBy(-SortingOrderOnCharacter);
    }

    /// <summary>Changes the sorting order of the point's own pictures while it holds something.</summary>
    private void ChangeOwnOrder(bool isHolding)
    {
        if (!shouldSetOrderInLayer || hasChangedOrder == isHolding) return;
        ChangeSortingOrderBy(isHolding ? snappedOrderInLayer : -snappedOrderInLayer);
        hasChangedOrder = isHolding;
    }
}
