using System.Numerics;
using Engine.Objects;
using Engine.Physics;
using Game.Kitchen;
using Game.WorldModel;

namespace Game.Characters;

/// <summary>A person's mouth: food that is let go at it is eaten, and a drink that is held to it is drunk.</summary>
public sealed class Mouth : Component
{
    private const float TimeToLips = 0.12f;

    private Character? character;
    private Edible? targetEdible;
    private Draggable? targetDraggable;
    private Liquid? targetLiquid;

    /// <summary>She is still eating.</summary>
    public bool isFull { get; set; }

    protected override void OnCreated() => character = Find<Character>();

    protected override void OnDestroyed() => ForgetEdible();

    protected override void OnContactEnter(Collider other)
    {
        if (other.Get<Edible>() is { } edible) Notice(edible);
        else if (other.Get<Liquid>() is { } liquid) targetLiquid = liquid;
    }

    protected override void OnContactExit(Collider other)
    {
        if (targetEdible is not null && other.Object == targetEdible.Object) ForgetEdible();
        if (targetLiquid is not null && other.Object == targetLiquid.Object) targetLiquid = null;
    }

    /// <summary>Food was let go at the mouth: whether she will eat it. If she can't just now, it has to fall.</summary>
    public bool Takes(Edible edible)
    {
        if (character is not { CanConsumeEdibles: true }) return false;
        // It came so fast, or lay there all the time, that nobody has noticed it.
        if (targetEdible != edible) character.ConsumeEdible(edible);
        return true;
    }

    /// <summary>Keeps the food at her lips while she bites, wherever she turns her head.</summary>
    public void Hold(Edible edible)
    {
        if (edible.Get<Base>() is not { } its) return;
        var middle = (its.BottomEdgeOffset - its.TopEdgeOffset) / 2;
        its.TurnOffZIndexAutoSort();
        its.BaseTransform.SetParent(Object);
        its.LerpTo(Lips(), TimeToLips, Lips);

        Vector3 Lips() => Object.Position + new Vector3(0, middle, 0);
    }

    [Operation]
    public void Drink() => character?.ConsumeDrinkable(targetLiquid.Alive());

    private void Notice(Edible edible)
    {
        if (edible.Get<Draggable>() is not { IsBeingDragged: true } draggable || edible == targetEdible) return;
        ForgetEdible();
        (targetEdible, targetDraggable) = (edible, draggable);
        draggable.OnDraggedEndEvent += ConsumeTarget;
    }

    private void ConsumeTarget(ref bool shouldFall)
    {
        if (targetEdible.Alive() is { } edible) character?.ConsumeEdible(edible);
        ForgetEdible();
    }

    private void ForgetEdible()
    {
        if (targetDraggable is not null) targetDraggable.OnDraggedEndEvent -= ConsumeTarget;
        (targetEdible, targetDraggable) = (null, null);
    }
}
