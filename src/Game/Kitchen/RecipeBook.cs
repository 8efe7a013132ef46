using Engine.Content;
using Engine.Objects;

namespace Game.Kitchen;

/// <summary>Knows what can be made, and from what. There are no recipes yet; it names the things that saved rooms may hold.</summary>
public sealed class RecipeBook : Asset
{
    private bool canCombine;

    public bool HasInitialized { get; private set; }

    /// <summary>The templates that saved records may name. Others keep this very set: packs that come later add their names to it.</summary>
    public HashSet<string> inGamePrefabs { get; private set; } = [];

    public bool CanCombine => canCombine;

    public void InitializeRecipes()
    {
        inGamePrefabs.UnionWith(Assets.Keys<SceneObject>()); // others keep this very set, and packs may have come since
        HasInitialized = true;
    }

    public void EnableCombine() => canCombine = true;

    public void DisableCombine() => canCombine = false;
}
