using System.Numerics;
using Engine.Animation;
using Engine.Objects;
using Engine.Physics;
using Game.Kitchen.Meals;
using Game.WorldModel;
using Game.WorldModel.Hovering;
using Game.WorldModel.Snapping;

namespace Game.Characters;

/// <summary>
/// A character's mouth. Food dropped there is eaten, a drink held there is drunk, and a drink dropped there is taken into the hand.
/// </summary>
public sealed class Mouth : Component, IMouth
{
    private const float LipMoveDuration = 0.12f;
    private const string SipTrigger = "Sip";

    private Character? character;
    private Liquid? targetLiquid;
    private Draggable? offeredDrink;

    /// <summary>Whether the character is still eating.</summary>
    public bool isFull { get; set; }

    protected override void OnCreated() => character = FindAbove<Character>();

    protected override void OnDestroyed() => UnsubscribeFromDrink();

    protected override void OnContactEnter(Collider other)
    {
        if (other.Get<Liquid>() is { } liquid) targetLiquid = liquid;
        if (other.Get<Draggable>() is { IsBeingDragged: true } item && item.ReactsTo(Get<HoverPoint>())) SubscribeToDrink(item);
    }

    protected override void OnContactExit(Collider other)
    {
        if (targetLiquid is not null && other.Object == targetLiquid.Object) targetLiquid = null;
        if (offeredDrink is not null && other.Object == offeredDrink.Object) UnsubscribeFromDrink();
    }

    public bool CanEat => character is { CanConsumeEdibles: true };

    public void ConsumeTarget(Edible targetEdible) => character?.ConsumeEdible(targetEdible);

    /// <summary>Keeps food at the character's lips while it is eaten, even if the head moves.</summary>
    public void Hold(Edible edible)
    {
        if (edible.Get<Base>() is not { } edibleBase) return;
        var middle = (edibleBase.BottomEdgeOffset - edibleBase.TopEdgeOffset) / 2;
        edibleBase.TurnOffZIndexAutoSort();
        edibleBase.BaseTransform.SetParent(Object);
        edibleBase.LerpTo(GetLipPosition(), LipMoveDuration, GetLipPosition);

        // In bed, the food is turned like the head.
        Vector3 GetLipPosition() => Object.Position + new Vector3(Vector2.TransformNormal(new Vector2(0, middle), Object.ToWorld), 0);
    }

    [Operation]
    public void Drink() => character?.ConsumeDrinkable(targetLiquid.Alive());

    private void SubscribeToDrink(Draggable drink)
    {
        UnsubscribeFromDrink();
        offeredDrink = drink;
        drink.OnDraggedEndEvent += TakeDrink;
    }

    /// <summary>Puts a dropped drink into a free hand and lets the character sip, unless the drink has snapped elsewhere.</summary>
    private void TakeDrink(ref bool shouldFall)
    {
        var drink = offeredDrink.Alive()?.Get<Snappable>();
        UnsubscribeFromDrink();
        if (!shouldFall || drink is null || character is null) return;
        if (character.Object.AllBelow<HoldPoint>().Find(hand => hand.HasRoomFor(drink, canReplaceOthers: false)) is not { } hand
            || !drink.SetSnapPoint(hand, false))
            return;
        shouldFall = false;
        character.Get<Animator>()?.SetTrigger(SipTrigger);
    }

    private void UnsubscribeFromDrink()
    {
        offeredDrink?.OnDraggedEndEvent -= TakeDrink;
        offeredDrink = null;
    }
}
