namespace Game.Kitchen.Meals;

/// <summary>Somebody's mouth.</summary>
public interface IMouth
{
    /// <summary>Whether she can eat just now.</summary>
    bool IsOpen { get; }

    /// <summary>Food was let go here.</summary>
    void ConsumeTarget(Edible targetEdible);
}
