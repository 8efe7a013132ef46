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
    private bool canConsumeEdibles = true; // not while she hangs in the air
    private string lastEdibleConsumedName = ""; // until she has shown how it tastes
    private Edible? lastEdibleConsumed;

    /// <summary>Someone ate a thing.</summary>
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
        (lastEdibleConsumedName, lastEdibleConsumed) = (NameOf(edible), edible);
        mouth?.Hold(edible);
        if (mouth is not null && animator is { IsActiveAndEnabled: true }) mouth.isFull = true;
        Log.Info($"{GetName()} eats {edible.Name}");
        animator?.SetTrigger(eatTrigger);
    }

    /// <param name="liquid">Also without any she goes through the motions: tea parties need no tea.</param>
    public void ConsumeDrinkable(Liquid? liquid)
    {
        RestartSecondaryAnimationSystem();
        if (liquid is not null) lastEdibleConsumedName = NameOf(liquid);
        animator?.SetTrigger(drinkTrigger);
    }

    /// <summary>The end of the clip in which she eats.</summary>
    public void OnEdibleConsumed()
    {
        ShowHowItTasted();
        mouth?.isFull = false;
        if (lastEdibleConsumed.Alive() is { } eaten) OnEdibleConsumedEvent.Raise(this, eaten.Object);
    }

    /// <summary>The end of the clip in which she drinks.</summary>
    public void OnDrinkConsumed() => ShowHowItTasted();

    private static string NameOf(Component food) => food.Get<Base>()?.GetName() ?? "";

    private void ShowHowItTasted()
    {
        if (animator is null || string.IsNullOrWhiteSpace(lastEdibleConsumedName)) return;
        ReactTo(lastEdibleConsumedName);
        lastEdibleConsumedName = "";
    }

    /// <summary>Everybody has an opinion about some things.</summary>
    private void ReactTo(string thing)
    {
        if (objectInteractionData?.GetTrigger(this, thing) is { } trigger && !string.IsNullOrWhiteSpace(trigger)) animator?.SetTrigger(trigger);
    }
}
