/*
 * Switches a shadow object on when the item is picked up, and off when the drag ends or the item
 * snaps. The components are fetched once on creation, and the event handlers are attached only
 * while this component is enabled. Without a sorting group above the item, the shadow's drawing
 * order is set here, first at the start and again at each pick-up.
 */
using Engine.Drawing;
using Engine.Objects;
using Game.WorldModel.Snapping;

namespace Game.WorldModel;

/// <summary>Shows a shadow under an item while it is held.</summary>
public sealed class Shadow2D : Component
{
    private const int OrderBehindItem = -1;
    private const int OrderBehindContents = -51; // the orders of a container's parts go down to -50

    [Setup] private SceneObject? shadowGameobject;

    private Draggable? draggable;
    private Snappable? snappable;
    private Base? _base;
    private Sprite? shadow;
    private SpriteChanger? spriteChanger;
    private SortingGroup? sortingGroup;

    protected override void OnCreated()
    {
        // Without a shadow object the component removes itself. The other fields then stay null,
        // so OnEnabled and OnDisabled attach and detach nothing.
        if (shadowGameobject is null)
        {
            Destroy();
            return;
        }
        draggable = Get<Draggable>();
        snappable = Get<Snappable>();
        _base = Get<Base>();
        shadow = shadowGameobject.Get<Sprite>();
        // The shadow has the shape of the picture that it belongs to, which may change.
        spriteChanger = shadowGameobject.Parent?.Get<SpriteChanger>();
    }

    protected override void OnStarted()
    {
        sortingGroup ??= FindAbove<SortingGroup>();
        if (sortingGroup is null && shadow is not null) shadow.Order = Get<Container>() is null ? OrderBehindItem : OrderBehindContents;
    }

    protected override void OnEnabled()
    {
        if (draggable is not null)
        {
            draggable.OnPickedUpEvent += TurnOnShadow;
            draggable.OnDraggedEndEvent += TurnOffShadow;
        }
        snappable?.OnSnappedEvent += TurnOffShadow;
        spriteChanger?.OnSpriteChanged += ChangeSprite;
    }

    protected override void OnDisabled()
    {
        if (draggable is not null)
        {
            draggable.OnPickedUpEvent -= TurnOnShadow;
            draggable.OnDraggedEndEvent -= TurnOffShadow;
        }
        snappable?.OnSnappedEvent -= TurnOffShadow;
        spriteChanger?.OnSpriteChanged -= ChangeSprite;
    }

    [Operation]
    public void TurnOnShadow()
    {
        if (shadowGameobject.Alive() is not { } shadowObject) return;
        shadowObject.Active = true;
        // Searched again at each pick-up, because snapping and unsnapping can give the item
        // another parent.
        sortingGroup = FindAbove<SortingGroup>();
        // The shadow follows the item's current offset: at an offset of 200 it gets order 199.
        if (sortingGroup is null && shadow is not null && _base is not null) shadow.Order = _base.SortingOrderOffset + OrderBehindItem;
    }

    [Operation]
    public void TurnOffShadow() => shadowGameobject.Alive()?.Active = false;

    public void ChangeSprite(Picture? picture) => shadow?.Picture = picture;

    /// <summary>
    /// Leaves shouldFall as it is, so hiding the shadow has no influence on whether the item falls.
    /// </summary>
    private void TurnOffShadow(ref bool shouldFall) => TurnOffShadow();
}
