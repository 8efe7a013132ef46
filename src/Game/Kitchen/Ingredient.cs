using Engine.Objects;

namespace Game.Kitchen;

/// <summary>Food that can become part of a dish.</summary>
public class Ingredient : Component
{
    public void EnableCombineAbility() { }

    public void DisableCombineAbility() { }
}
