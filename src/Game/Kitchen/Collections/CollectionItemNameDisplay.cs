using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Trellum.UI;

namespace Game.Kitchen.Collections;

/// <summary>
/// A banner with the name and the stars of something new, beside the thing itself. Banners follow one another, and popups follow the last of them.
/// Its clip plays as soon as it is switched on, and says how far it is.
/// </summary>
public sealed class CollectionItemNameDisplay : Component
{
    private const int MostSteps = 6; // away from the thing, past other banners
    private const float Hair = 0.99f; // less than a banner's size: they may touch

    private static readonly List<CollectionItemNameDisplay> shown = []; // the next one comes while the last is still there

    private static CollectionItemNameDisplay? lastEnqueued;

    [Setup] private TextTemplate? collectionItemNameField;
    [Setup] private TextTemplate? collectionItemStarsField;
    [Setup] private SceneObject? tip; // below it
    [Setup] private SceneObject? upperTip; // points at what it stands below
    [Setup] private float tipRange = 120; // to either side of its middle

    private string itemName = "";
    private int numStars;
    private SceneObject? thing;
    private Bounds place; // of what was found; once that is gone, where it was last
    private Bounds? window;
    private bool hasTriggeredNextTab;
    private CollectionItemNameDisplay? nameDisplayBeforeThis;

    /// <summary>The next banner may come.</summary>
    public event Action? OnShowNextNameDisplayEvent;

    /// <summary>Popups may come.</summary>
    public event Action? OnShowOutfitUnlockEvent;

    /// <summary>The last banner that popups have to wait for, if there is one.</summary>
    public static CollectionItemNameDisplay? lastEnqueuedNameDisplay => lastEnqueued.Alive();

    /// <summary>Popups may have come already.</summary>
    public bool HasTriggeredPopup { get; private set; }

    /// <summary>Where it goes back to.</summary>
    public CollectionItemNameDisplayPool? tabPool { get; set; }

    /// <summary>Shows it in the middle of the view.</summary>
    public void Animate(string name, int stars) => Animate(name, stars, Camera.Main?.Object.Position.Flat() ?? default);

    /// <summary>Shows it over a place in the world, as soon as the banner before it lets it.</summary>
    public void Animate(string name, int stars, Vector2 at)
    {
        (itemName, numStars, place) = (name, stars, new Bounds(at, at));
        nameDisplayBeforeThis = lastEnqueuedNameDisplay;
        lastEnqueued = this;
        if (nameDisplayBeforeThis is { hasTriggeredNextTab: false }) nameDisplayBeforeThis.OnShowNextNameDisplayEvent += ActuallyAnimate;
        else ActuallyAnimate();
    }

    /// <summary>From now on it stands beside this thing, wherever that goes, and hides nothing of it.</summary>
    /// <param name="within">Through what it is seen, if not in the whole view.</param>
    public void Follow(SceneObject found, Bounds? within)
    {
        (thing, window) = (found, within);
        if (Object.Active) Stand();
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

    protected override void OnLateFrame() => Stand();

    /// <summary>Hidden in the middle of its clip, it would keep all others waiting.</summary>
    protected override void OnDisabled()
    {
        shown.Remove(this);
        if (Object.IsDying) return;
        TriggerNextRecipeTab();
        TriggerOutfitUnlockPopup();
        hasTriggeredNextTab = HasTriggeredPopup = false;
        (thing, window) = (null, null);
        tabPool?.Retire(this);
    }

    private void ActuallyAnimate()
    {
        nameDisplayBeforeThis?.OnShowNextNameDisplayEvent -= ActuallyAnimate;
        nameDisplayBeforeThis = null;
        collectionItemNameField?.Reset().Replace("{x}", itemName);
        collectionItemStarsField?.Reset().Replace("{x}", numStars);
        Object.Active = true;
        shown.Add(this);
        Stand();
    }

    /// <summary>Stands above what was found or, where there is no room, below it, and as a whole in sight.</summary>
    private void Stand()
    {
        if (thing.Alive()?.Get<Collider>()?.Bounds is { IsEmpty: false } now) place = now;
        var middle = FindPlace(out var isBelow);
        Object.Position = new Vector3(middle, 0);
        var aside = (place.Center.X - middle.X) / Object.Scale.X;
        var isBeside = Math.Abs(aside) > tipRange;
        Point(tip, !isBeside && !isBelow, aside);
        Point(upperTip, !isBeside && isBelow, aside);
    }

    /// <summary>As near to the thing as those who came before let it.</summary>
    private Vector2 FindPlace(out bool isBelow)
    {
        var (min, max) = FindRoom();
        var reach = Frame.Of(Object).Area.Max.Y * Object.Scale.Y;
        for (var step = 1; step < 2 * MostSteps; step += 2)
        {
            var (above, below) = (place.Max.Y + step * reach, place.Min.Y - step * reach);
            isBelow = false;
            if (above <= max.Y && IsFree(At(above))) return At(above);
            isBelow = true;
            if (below >= min.Y && IsFree(At(below))) return At(below);
        }
        isBelow = place.Max.Y + reach > max.Y;
        return At(isBelow ? place.Min.Y - reach : place.Max.Y + reach);

        Vector2 At(float y) => Vector2.Clamp(new Vector2(place.Center.X, y), min, max);
    }

    private bool IsFree(Vector2 middle)
    {
        var size = Frame.Of(Object).Size * Object.Scale * Hair;
        foreach (var other in shown)
        {
            if (other == this) break;
            var apart = Vector2.Abs(other.Object.Position.Flat() - middle);
            if (apart.X < size.X && apart.Y < size.Y) return false;
        }
        return true;
    }

    /// <summary>Where its middle may be, so that all of it can be seen.</summary>
    private (Vector2 Min, Vector2 Max) FindRoom()
    {
        if (Camera.Main is not { } camera) return (new Vector2(float.NegativeInfinity), new Vector2(float.PositiveInfinity));
        var (view, own) = (window ?? camera.View, Frame.Of(Object).Area);
        var (min, max) = (view.Min - own.Min * Object.Scale, view.Max - own.Max * Object.Scale);
        return (min, Vector2.Max(min, max));
    }

    private static void Point(SceneObject? tip, bool isShown, float aside)
    {
        if (tip is null) return;
        tip.Active = isShown;
        if (!isShown) return;
        var frame = Frame.Of(tip);
        frame.Position = frame.Position with { X = aside };
    }
}
