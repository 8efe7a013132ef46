using Engine.Content;
using Engine.Objects;
using Game.Kitchen.Recipes;

namespace Game.Kitchen;

/// <summary>Knows what can be made, and from what. There are no recipes yet; it names the things that saved rooms may hold.</summary>
public sealed class RecipeBook : Asset
{
    private bool canCombine;

    /// <summary>All recipes are known.</summary>
    public event Action? onInitialized;

    /// <summary>A dish was made.</summary>
    public event Action<RecipeTuple, SceneObject>? onValidProductCreated;

    public bool HasInitialized { get; private set; }

    /// <summary>All recipes, in their order.</summary>
    public HashSet<RecipeTuple> recipeTable { get; } = [];

    /// <summary>The templates that saved records may name. Others keep this very set: packs that come later add their names to it.</summary>
    public HashSet<string> inGamePrefabs { get; private set; } = [];

    public bool CanCombine => canCombine;

    public void InitializeRecipes()
    {
        inGamePrefabs.UnionWith(Assets.Keys<SceneObject>()); // others keep this very set, and packs may have come since
        if (HasInitialized) return;
        HasInitialized = true;
        onInitialized.Raise();
    }

    public void Announce(RecipeTuple recipe, SceneObject product) => onValidProductCreated.Raise(recipe, product);

    public void EnableCombine() => canCombine = true;

    public void DisableCombine() => canCombine = false;
}
