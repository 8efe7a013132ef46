/*
 * Keeps items on a character's body in the sorting layer that suits its state: selected while it
 * is dragged, foreground after it is dropped or an item is snapped. The pick-up and drop events of
 * the character's Draggable drive this.
 */
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Characters;

/// <summary>A snap point on a character's body, such as a hand. Items there move with the character.</summary>
public class CharacterSnapPoint : SnapPoint
{
    protected Character? character { get; private set; }

    protected override bool IsPartOfCharacter => true;

    protected override void OnCreated()
    {
        // Must be set before RegisterEventHandlers runs, which subscribes to nothing while this is
        // null.
        character = FindAbove<Character>();
        shouldLerpSnappables = false;
        base.OnCreated();
    }

    public override void RegisterEventHandlers()
    {
        base.RegisterEventHandlers();
        if (character?.Get<Draggable>() is not { } draggable) return;
        draggable.OnPickedUpEvent += SetDraggedLayer;
        draggable.OnDroppedEvent += ResetToCharacterLayer;
    }

    public override void DeregisterEventHandlers()
    {
        base.DeregisterEventHandlers();
        // Looks up the Draggable again, so it must still be on the character for the handlers to
        // be removed.
        if (character?.Get<Draggable>() is not { } draggable) return;
        draggable.OnPickedUpEvent -= SetDraggedLayer;
        draggable.OnDroppedEvent -= ResetToCharacterLayer;
    }

    public override void Snap(Snappable? snappable)
    {
        base.Snap(snappable);
        // Runs even for a null snappable, and sets the layer through the virtual method, so an
        // override applies here too.
        ResetToCharacterLayer();
    }

    public virtual void SetDraggedLayer() => SetSortingLayerOnSnappables(World.SelectedSortingLayer);

    public virtual void ResetToCharacterLayer() => SetSortingLayerOnSnappables(World.ForegroundSortingLayer);
}
