using Engine.Objects;

namespace Game.Kitchen;

/// <summary>Food that can become part of a dish.</summary>
public class Ingredient : Component
{
    /// <summary>Which kind of food it is.</summary>
    [Setup] public string ingredientType { get; private set; } = "";

    public void EnableCombineAbility() { }

    public void DisableCombineAbility() { }
}
