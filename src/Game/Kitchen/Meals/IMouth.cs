namespace Game.Kitchen.Meals;

/// <summary>The mouth of a character.</summary>
public interface IMouth
{
    /// <summary>Whether the character can eat now.</summary>
    bool CanEat { get; }

    /// <summary>Called when food was dropped at the mouth.</summary>
    void ConsumeTarget(Edible targetEdible);
}
