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
/// A place where things of one kind click into position: a seat, a slot on a shelf, a hook.
/// A snap is a handshake with the <see cref="Snappable"/>; whichever side begins, each does its part once.
/// </summary>
public class SnapPoint : Component
{
    /// <summary>How far in front of a person all is drawn that she holds and wears, and what lies on that.</summary>
    protected internal const int OrderOnSomebody = 50;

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

    /// <summary>Who is let go in there comes here too, however far it is: over the foot of a bed to the pillow. Toys stay there.</summary>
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

    public bool IsInArea(Snappable who) => area?.Contains(who.LeadingPosition.Flat()) == true && who.Get<ISomebody>() is not null;

    /// <summary>Whether it takes anything at all just now.</summary>
    public bool IsAvailable => isSnappingOn && (canSnapMultiple || allowReplacement || !HasSnappables);

    public bool HasSnappables
    {
        get
        {
            foreach (var held in currentSnappables)
                if (!held.IsGone) return true;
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

    /// <summary>A destroyed thing leaves the point.</summary>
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

    /// <summary>Snaps, once, what the scene or a save has put here.</summary>
    public void Initialize()
    {
        if (hasInitialized) return;
        parentBase = FindAbove<Base>();
        currentSnappables.RemoveGone();
        if (!canSnapMultiple) DropAllButFirst();
        foreach (var held in currentSnappables.ToArray())
            if (held.Object.IsActive) Snap(held, snapAnyway: true, shouldLerp: false);
        hasInitialized = true;
    }

    public virtual void Snap(Snappable? snappable) => Snap(snappable, snapAnyway: false, shouldLerp: true);

    /// <param name="snapAnyway">Also when the point holds it already.</param>
    /// <param name="shouldLerp">It glides there, if this point lets things glide.</param>
    public virtual void Snap(Snappable? snappable, bool snapAnyway, bool shouldLerp)
    {
        if (IsUsedUp || isSettingSnappable) return;
        if (FirstHeld(except: snapAnyway ? snappable : null) is { } held && MakesRoom(held, snappable)) Displace(held, snappable);
        if (snappable is not { IsGone: false } || (Contains(snappable) && !snapAnyway)) return;

        isSettingSnappable = true;
        ChangeOwnOrder(true);
        if (IsPlainPointOfCharacter) snappable.ChangeSortingOrderBy(OrderOnSomebody);
        if (!Contains(snappable)) currentSnappables.Add(snappable);
        Receive(snappable, shouldLerp && shouldLerpSnappables);
        snappable.SetSnapPoint(this, false);
        RegisterEventHandlersForSnappable(snappable);
        OnSnappedEvent.Raise();
        isSettingSnappable = false;
    }

    public virtual void Unsnap(Snappable? snappable, bool shouldAnimateSnappable, bool isDestroying)
    {
        if (snappable is null) return;
        if (!isDestroying) Release(snappable, shouldAnimateSnappable);
        currentSnappables.Remove(snappable);
        if (!HasSnappables) ChangeOwnOrder(false);
        DeregisterEventHandlersForSnappable(snappable);
        OnUnsnappedEvent.Raise();
        if (oneTimeSnap) hasSnappedOnce = true;
    }

    /// <summary>Lets everything fall that it holds.</summary>
    [Operation]
    public void UnsnapAll()
    {
        foreach (var held in currentSnappables.ToArray())
        {
            held.Unsnap(wasDisplaced: false);
            held.Get<Draggable>()?.Fall();
        }
    }

    /// <summary>Does with everything that it holds what a tap does: a pot on a stove cooks, a kettle whistles.</summary>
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

    /// <summary>Whether a thing finds room here.</summary>
    /// <param name="mayPushOff">Also in the place of what is there, if that makes room.</param>
    public bool HasRoomFor(Snappable thing, bool mayPushOff) =>
        isSnappingOn && !IsUsedUp && (canSnapMultiple || FirstHeld(except: thing) is not { } held || (mayPushOff && MakesRoom(held, thing)));

    public bool Contains(Snappable snappable) => currentSnappables.Contains(snappable);

    public bool HasSnapped(Snappable snappable) => Contains(snappable);

    [Operation]
    public void EnableSnapping() => isSnappingOn = true;

    [Operation]
    public void DisableSnapping() => isSnappingOn = false;

    /// <summary>What still glides here is there at once; otherwise it would stay in the air beside what has this point.</summary>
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
            if (IsSaved(held) && held.Get<Base>() is { } its) data.snappablesData.Add(getBaseData(its));
        return data;
    }

    /// <summary>Takes its things back from a save; they are snapped when the whole scene is there.</summary>
    public virtual IEnumerator<Wait> DeserializeRefs(SnapPointData data, Action<BaseData, Action<Snappable?>> getSnappable, bool useName)
    {
        hasSnappedOnce = data.hasSnappedOnce;
        currentSnappables.RemoveAll(IsSaved);
        if (data.snappablesData is not { Count: > 0 } records) yield break;

        var arrivals = 0;
        foreach (var record in records)
        {
            getSnappable(record, snappable =>
            {
                arrivals++;
                if (snappable is not { IsGone: false }) return;
                currentSnappables.Add(snappable);
                snappable.Object.Position = Object.Position;
            });
        }
        yield return Wait.Until(() => arrivals >= records.Count);
    }

    /// <summary>What has no id is a part of the scene or of a piece of furniture, and comes back with that.</summary>
    private static bool IsSaved(Snappable held) => held.Alive()?.Get<Serialized>() is not null;

    /// <summary>It took its one thing, and that has left.</summary>
    private bool IsUsedUp => oneTimeSnap && hasSnappedOnce;

    /// <summary>Some places let the next thing push off the last. Everywhere toys make room for people on chairs and in beds; people don't for one another.</summary>
    private bool MakesRoom(Snappable held, Snappable? next) => allowReplacement || (next?.Get<ISomebody>() is not null && held.Get<ISomebody>() is null);

    /// <summary>A person's own hand or head.</summary>
    protected virtual bool IsPartOfSomebody => false;

    /// <summary>A place on something that a person carries or wears.</summary>
    private bool IsPlainPointOfCharacter => !IsPartOfSomebody && FindAbove<ISomebody>() is not null;

    /// <summary>More than fits was put here by force, or the point held more in an older game. Nothing is lost for that.</summary>
    private void DropAllButFirst()
    {
        while (currentSnappables.Count > 1)
        {
            currentSnappables[^1].Get<Draggable>()?.Fall();
            currentSnappables.RemoveAt(currentSnappables.Count - 1);
        }
    }

    private static void Displace(Snappable held, Snappable? next)
    {
        // On the seat it would lie in her lap.
        if (next?.Get<ISomebody>() is not null) held.Get<Draggable>()?.FallToFloorNext();
        held.Unsnap(wasDisplaced: true);
    }

    private Snappable? FirstHeld(Snappable? except)
    {
        foreach (var held in currentSnappables)
            if (!held.IsGone && held != except) return held;
        return null;
    }

    private void Receive(Snappable snappable, bool isGliding)
    {
        if (shouldParentSnappable) snappable.SnappableTransform.SetParent(Object);
        if (snappable.Get<ISomebody>() is null) snappable.TurnOffZIndexAutoSort();
        // A plate may be falling while something is put on it.
        snappable.SetSnapPosition(Object.Position, isMobile || FindAbove<Draggable>() is not null, isGliding);
        if (shouldRescaleSnappable) snappable.ResetLocalScale();
        if (shouldRotateSnappable) snappable.ResetRotation();
        if (!isGliding) snappable.PlaySnapAnimation();
    }

    private void Release(Snappable snappable, bool shouldAnimate)
    {
        snappable.TurnOnZIndexAutoSort();
        if (shouldParentSnappable)
        {
            var moving = snappable.SnappableTransform;
            moving.SetParent(null);
            moving.Angle = 0;
            snappable.SnappableTransform = moving;
        }
        if (shouldRescaleSnappable) snappable.ResetLocalScale();
        if (shouldRotateSnappable) snappable.ResetRotation();
        if (!shouldLerpSnappables && shouldAnimate) snappable.PlayUnsnapAnimation();
        if (IsPlainPointOfCharacter) snappable.ChangeSortingOrderBy(-OrderOnSomebody);
    }

    /// <summary>The point's own pictures make room for what it holds, also for what a save put here, and go back when it is empty.</summary>
    private void ChangeOwnOrder(bool isHolding)
    {
        if (!shouldSetOrderInLayer || hasChangedOrder == isHolding) return;
        ChangeSortingOrderBy(isHolding ? snappedOrderInLayer : -snappedOrderInLayer);
        hasChangedOrder = isHolding;
    }
}
