using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Trellum.UI;

namespace Game.Kitchen.Collections;

/// <summary>
/// A banner with name and stars of a new collection item, next to the object that unlocked it. Banners are shown one after the other,
/// and popups wait for the last one. Its animation clip starts when it is activated, and calls the operations below.
/// </summary>
public sealed class CollectionItemNameDisplay : Component
{
    private const float OverlapTolerance = 0.99f; // of a banner's size, so that banners may touch

    // All places where a banner can be, the nearest first. The distance from the object is in half heights of the banner.
    private static readonly (int Distance, bool IsBelow)[] places =
        [.. from distance in (int[])[1, 3, 5, 7, 9, 11] from isBelow in (bool[])[false, true] select (distance, isBelow)];

    // Several, because the next one appears while the last is still visible.
    private static readonly List<CollectionItemNameDisplay> visibleBanners = [];

    private static CollectionItemNameDisplay? lastEnqueued;

    [Setup] private TextTemplate? collectionItemNameField;
    [Setup] private TextTemplate? collectionItemStarsField;
    [Setup] private SceneObject? tip; // points down from the banner to the object
    [Setup] private SceneObject? upperTip; // points up, for objects above the banner
    [Setup] private float tipRange = 120; // to either side of the banner's middle

    private string itemName = "";
    private int numStars;
    private SceneObject? followedObject;
    private Bounds objectBounds; // the last known ones if the object was destroyed
    private Bounds? visibleArea;
    private (int Distance, bool IsBelow)? place; // doesn't change when a nearer one becomes free
    private bool hasTriggeredNextTab;
    private CollectionItemNameDisplay? nameDisplayBeforeThis;

    /// <summary>Raised when the next banner may appear.</summary>
    public event Action? OnShowNextNameDisplayEvent;

    /// <summary>Raised when popups may appear.</summary>
    public event Action? OnShowOutfitUnlockEvent;

    /// <summary>The last banner for which popups have to wait; null if there is none.</summary>
    public static CollectionItemNameDisplay? lastEnqueuedNameDisplay => lastEnqueued.Alive();

    /// <summary>Whether popups may appear already.</summary>
    public bool HasTriggeredPopup { get; private set; }

    /// <summary>The pool to which the banner returns.</summary>
    public CollectionItemNameDisplayPool? tabPool { get; set; }

    /// <summary>Shows the banner in the middle of the view.</summary>
    public void Animate(string name, int stars) => Animate(name, stars, Camera.Main?.Object.Position.Flat() ?? default);

    /// <summary>Shows the banner at a position in the world, as soon as the previous banner allows it.</summary>
    public void Animate(string name, int stars, Vector2 position)
    {
        itemName = name;
        numStars = stars;
        objectBounds = new Bounds(position, position);
        nameDisplayBeforeThis = lastEnqueuedNameDisplay;
        lastEnqueued = this;
        if (nameDisplayBeforeThis is { hasTriggeredNextTab: false }) nameDisplayBeforeThis.OnShowNextNameDisplayEvent += ActuallyAnimate;
        else ActuallyAnimate();
    }

    /// <summary>Keeps the banner next to an object, without covering it.</summary>
    /// <param name="visiblePart">The part of the view in which the object is visible; null for all of it.</param>
    public void Follow(SceneObject target, Bounds? visiblePart)
    {
        followedObject = target;
        visibleArea = visiblePart;
        if (Object.Active) UpdatePosition();
    }

    [Operation]
    public void TriggerNextRecipeTab()
    {
        if (hasTriggeredNextTab) return;
        hasTriggeredNextTab = true;
        OnShowNextNameDisplayEvent.Raise();
    }

    [Operation]
    public void TriggerOutfitUnlockPopup()
    {
        if (HasTriggeredPopup) return;
        if (lastEnqueued == this) lastEnqueued = null;
        HasTriggeredPopup = true;
        OnShowOutfitUnlockEvent.Raise();
    }

    [Operation]
    public void RetireRecipeTab() => Object.Active = false;

    protected override void OnLateFrame() => UpdatePosition();

    /// <summary>Raises both events if the banner is hidden before its clip ends, because others wait for them.</summary>
    protected override void OnDisabled()
    {
        visibleBanners.Remove(this);
        if (Object.IsBeingDestroyed) return;
        TriggerNextRecipeTab();
        TriggerOutfitUnlockPopup();
        hasTriggeredNextTab = HasTriggeredPopup = false;
        followedObject = null;
        visibleArea = null;
        place = null;
        tabPool?.Retire(this);
    }

    private void ActuallyAnimate()
    {
        nameDisplayBeforeThis?.OnShowNextNameDisplayEvent -= ActuallyAnimate;
        nameDisplayBeforeThis = null;
        collectionItemNameField?.Reset().Replace("{x}", itemName);
        collectionItemStarsField?.Reset().Replace("{x}", numStars);
        Object.Active = true;
        visibleBanners.Add(this);
        UpdatePosition();
    }

    /// <summary>Places the banner above the object or, if there is no room, below it, where all of the banner is visible.</summary>
    private void UpdatePosition()
    {
        if (followedObject.Alive()?.Get<Collider>()?.Bounds is { IsEmpty: false } bounds) objectBounds = bounds;
        var middle = FindFreePosition(out var isBelow);
        Object.Position = new Vector3(middle, 0);
        var offset = (objectBounds.Center.X - middle.X) / Object.Scale.X;
        var isBeside = Math.Abs(offset) > tipRange;
        ShowTip(tip, !isBeside && !isBelow, offset);
        ShowTip(upperTip, !isBeside && isBelow, offset);
    }

    /// <summary>Returns the nearest position at which the banner covers no earlier one.</summary>
    private Vector2 FindFreePosition(out bool isBelow)
    {
        var (min, max) = GetAllowedArea();
        var halfHeight = Frame.Of(Object).Area.Max.Y * Object.Scale.Y;
        foreach (var candidate in place is { } current ? [current, .. places] : places)
        {
            isBelow = candidate.IsBelow;
            var y = isBelow ? objectBounds.Min.Y - candidate.Distance * halfHeight : objectBounds.Max.Y + candidate.Distance * halfHeight;
            if ((isBelow ? y < min.Y : y > max.Y) || !IsFree(At(y))) continue;
            place = candidate;
            return At(y);
        }
        isBelow = objectBounds.Max.Y + halfHeight > max.Y;
        return At(isBelow ? objectBounds.Min.Y - halfHeight : objectBounds.Max.Y + halfHeight);

        Vector2 At(float y) => Vector2.Clamp(new Vector2(objectBounds.Center.X, y), min, max);
    }

    private bool IsFree(Vector2 middle)
    {
        var size = Frame.Of(Object).Size * Object.Scale * OverlapTolerance;
        foreach (var other in visibleBanners)
        {
            if (other == this) break;
            var distance = Vector2.Abs(other.Object.Position.Flat() - middle);
            if (distance.X < size.X && distance.Y < size.Y) return false;
        }
        return true;
    }

    /// <summary>Returns the area in which the banner's middle has to be, so that all of it is visible.</summary>
    private (Vector2 Min, Vector2 Max) GetAllowedArea()
    {
        if (Camera.Main is not { } camera) return (new Vector2(float.NegativeInfinity), new Vector2(float.PositiveInfinity));
        var view = visibleArea ?? camera.View;
        var area = Frame.Of(Object).Area;
        var min = view.Min - area.Min * Object.Scale;
        var max = view.Max - area.Max * Object.Scale;
        return (min, Vector2.Max(min, max));
    }

    private static void ShowTip(SceneObject? tip, bool isShown, float offset)
    {
        if (tip is null) return;
        tip.Active = isShown;
        if (!isShown) return;
        var frame = Frame.Of(tip);
        frame.Position = frame.Position with { X = offset };
    }
}
