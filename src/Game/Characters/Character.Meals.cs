using Engine;
using Engine.Objects;
using Game.Kitchen.Meals;
using Game.WorldModel;

namespace Game.Characters;

// Eating and drinking.
public partial class Character
{
    public static readonly string eatTrigger = "Eat";
    public static readonly string drinkTrigger = "Drink";

    private Mouth? mouth;
    private bool canConsumeEdibles = true; // false while the character is being carried
    private string lastEdibleConsumedName = ""; // empty when the character has reacted to the taste
    private Edible? lastEdibleConsumed;

    /// <summary>Raised when a character has eaten something.</summary>
    public static event Action<Character, SceneObject>? OnEdibleConsumedEvent;

    public bool CanConsumeEdibles => canConsumeEdibles;

    [Operation]
    public void MarkAsCanConsumeEdibles() => canConsumeEdibles = true;

    [Operation]
    public void MarkAsCannotConsumeEdibles() => canConsumeEdibles = false;

    public void ConsumeEdible(Edible edible)
    {
        RestartSecondaryAnimationSystem();
        if (!canConsumeEdibles || !edible.DestroyEdible()) return;
        lastEdibleConsumedName = GetFoodName(edible);
        lastEdibleConsumed = edible;
        mouth?.Hold(edible);
        if (mouth is not null && animator is { IsActiveAndEnabled: true }) mouth.isFull = true;
        Log.Info($"{GetName()} eats {edible.Name}");
        animator?.SetTrigger(eatTrigger);
    }

    /// <param name="liquid">The drink; null to drink from an empty cup, with the same animation.</param>
    public void ConsumeDrinkable(Liquid? liquid)
    {
        RestartSecondaryAnimationSystem();
        if (liquid is not null) lastEdibleConsumedName = GetFoodName(liquid);
        animator?.SetTrigger(drinkTrigger);
    }

    /// <summary>Called at the end of the eating animation.</summary>
    public void OnEdibleConsumed()
    {
        ReactToTaste();
        mouth?.isFull = false;
        if (lastEdibleConsumed.Alive() is { } eaten) OnEdibleConsumedEvent.Raise(this, eaten.Object);
    }

    /// <summary>Called at the end of the drinking animation.</summary>
    public void OnDrinkConsumed() => ReactToTaste();

    private static string GetFoodName(Component food) => food.Get<Base>()?.GetName() ?? "";

    private void ReactToTaste()
    {
        if (animator is null || string.IsNullOrWhiteSpace(lastEdibleConsumedName)) return;
        ReactTo(lastEdibleConsumedName);
        lastEdibleConsumedName = "";
    }

    /// <summary>Plays the character's reaction to an item, if there is one.</summary>
    private void ReactTo(string itemName)
    {
        if (objectInteractionData?.GetTrigger(this, itemName) is { } trigger && !string.IsNullOrWhiteSpace(trigger))
            animator?.SetTrigger(trigger);
    }
}
