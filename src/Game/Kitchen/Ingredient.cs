using Engine.Objects;
using Game.Characters;
using Game.WorldModel;

namespace Game.Kitchen;

/// <summary>Food that can become part of a dish. People carry it as well: some dishes need a cook.</summary>
public class Ingredient : Component
{
    private const string CharacterType = "CHARACTER";

    private bool canCombine = true;

    [Setup] public RecipeBook? recipeBook { get; private set; }

    /// <summary>What recipes call it.</summary>
    [Setup] public string ingredientName { get; private set; } = "";

    /// <summary>Which kind of food it is.</summary>
    [Setup] public string ingredientType { get; private set; } = "";

    public bool CanCombine => canCombine;

    protected override void OnCreated()
    {
        if (Get<Character>() is not null) ingredientType = CharacterType;
    }

    public void EnableCombineAbility() => canCombine = true;

    /// <summary>What nobody can carry takes part at any time.</summary>
    public void DisableCombineAbility()
    {
        if (Get<Draggable>() is not null) canCombine = false;
    }
}
