/*
 * Compares what characters hold or eat with one awaited event and raises OnTriggeredEvent on a
 * match. SetEventData stores the awaited event in static fields, so callers need no instance, but
 * the Character events reach Check only while a dispatcher exists. Destroying a dispatcher clears
 * the awaited event.
 */
using Engine.Objects;
using Game.Characters;
using Game.Kitchen.Recipes;

namespace Game.Guided;

/// <summary>Raises an event when a character holds or eats the item for which a tutorial waits.</summary>
public sealed class CustomEventDispatcher : Component
{
    private static CustomEventType currentEvent;
    private static SceneObject? currentGameObject;
    private static string currentObjectType = "";

    public static event Action? OnTriggeredEvent;

    protected override void OnCreated()
    {
        Character.OnHoldEvent += OnHeld;
        Character.OnEdibleConsumedEvent += OnConsumed;
    }

    protected override void OnDestroyed()
    {
        Character.OnHoldEvent -= OnHeld;
        Character.OnEdibleConsumedEvent -= OnConsumed;
        currentEvent = CustomEventType.None;
        currentGameObject = null;
        currentObjectType = "";
    }

    /// <summary>Sets the event to wait for. It replaces the previous one, and may occur repeatedly.</summary>
    public static void SetEventData(CustomEventData data)
    {
        // Nothing resets these fields after a match, so OnTriggeredEvent is raised again for each
        // further matching item until other data is set or a dispatcher is destroyed.
        currentEvent = data.eventType;
        currentGameObject = data.gameObject;
        currentObjectType = data.objectType;
    }

    private static void OnHeld(Character character, SceneObject held) =>
        Check(held, CustomEventType.ObjectHeld, CustomEventType.CreatedObjectHeld);

    private static void OnConsumed(Character character, SceneObject eaten) =>
        Check(eaten, CustomEventType.EdibleConsumed, CustomEventType.CreatedObjectConsumed);

    private static void Check(SceneObject item, CustomEventType eventForAnyItem, CustomEventType eventForThisItem)
    {
        if ((currentEvent == eventForThisItem && item == currentGameObject) || (currentEvent == eventForAnyItem && IsOfCurrentType(item)))
            OnTriggeredEvent.Raise();
    }

    /// <summary>
    /// A blank type accepts any item. Otherwise the item needs an Ingredient of exactly this type;
    /// without that component the comparison is with null and fails.
    /// </summary>
    private static bool IsOfCurrentType(SceneObject item) =>
        string.IsNullOrWhiteSpace(currentObjectType) || item.Get<Ingredient>()?.ingredientType == currentObjectType;
}
