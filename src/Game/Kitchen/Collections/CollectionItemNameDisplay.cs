using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Trellum.UI;

namespace Game.Kitchen.Collections;

/// <summary>
/// A banner with the name and the stars of something new, over the thing itself. Banners follow one another, and popups follow the last of them.
/// Its clip plays as soon as it is switched on, and says how far it is.
/// </summary>
public sealed class CollectionItemNameDisplay : Component
{
    private static CollectionItemNameDisplay? lastEnqueued;

    [Setup] private TextTemplate? collectionItemNameField;
    [Setup] private TextTemplate? collectionItemStarsField;

    private string itemName = "";
    private int numStars;
    private Vector2 position;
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
        (itemName, numStars, position) = (name, stars, at);
        nameDisplayBeforeThis = lastEnqueuedNameDisplay;
        lastEnqueued = this;
        if (nameDisplayBeforeThis is { hasTriggeredNextTab: false }) nameDisplayBeforeThis.OnShowNextNameDisplayEvent += ActuallyAnimate;
        else ActuallyAnimate();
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

    /// <summary>Hidden in the middle of its clip, it would keep all others waiting.</summary>
    protected override void OnDisabled()
    {
        if (Object.IsDying) return;
        TriggerNextRecipeTab();
        TriggerOutfitUnlockPopup();
        hasTriggeredNextTab = HasTriggeredPopup = false;
        tabPool?.Retire(this);
    }

    private void ActuallyAnimate()
    {
        nameDisplayBeforeThis?.OnShowNextNameDisplayEvent -= ActuallyAnimate;
        nameDisplayBeforeThis = null;
        collectionItemNameField?.Reset().Replace("{x}", itemName);
        collectionItemStarsField?.Reset().Replace("{x}", numStars);
        Object.Active = true;
        Object.Position = new Vector3(InSight(position), 0);
    }

    /// <summary>The nearest place where all of it can be seen.</summary>
    private Vector2 InSight(Vector2 place)
    {
        if (Camera.Main is not { } camera) return place;
        var (view, own) = (camera.View, Frame.Of(Object).Area);
        var (min, max) = (view.Min - own.Min * Object.Scale, view.Max - own.Max * Object.Scale);
        return Vector2.Clamp(place, min, Vector2.Max(min, max));
    }
}
