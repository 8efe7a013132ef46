using Engine;
using Engine.Content;
using Engine.Objects;

namespace Game.Kitchen.Recipes;

/// <summary>
/// Contains all recipes and makes their products. Also lists the templates that saved rooms may contain.
/// There is one for the whole game, to which packs add theirs.
/// </summary>
public sealed partial class RecipeBook : Asset, IListsTemplates
{
    private readonly HashSet<RecipesAssetData> addedRecipes = [];

    /// <summary>The templates that belong to the game. They are listed automatically.</summary>
    [Setup] private string[] prefabNameList = [];

    private State state;

    /// <summary>Raised when all recipes are loaded.</summary>
    public event Action? onInitialized;

    /// <summary>Raised when a pack has added recipes afterwards.</summary>
    public event Action? onRecipesAddedEvent;

    public enum State { Uninitialized, Initializing, Initialized }

    public bool HasInitialized => state == State.Initialized;

    public bool IsInitializing => state == State.Initializing;

    /// <summary>All recipes, in the order in which they were added.</summary>
    public HashSet<RecipeTuple> recipeTable { get; } = [];

    /// <summary>
    /// The templates that saved rooms may contain. Callers keep a reference to this set, to which packs may add names later.
    /// </summary>
    public HashSet<string> inGamePrefabs { get; } = [];

    /// <summary>
    /// Loads all recipe tables once. If that fails, the next call tries again, and recipes that packs have added are kept.
    /// </summary>
    public void InitializeRecipes()
    {
        // Runs at each call, even while recipes are loading, because rooms are restored without the items that aren't listed here.
        inGamePrefabs.UnionWith(prefabNameList);
        inGamePrefabs.UnionWith(Assets.GetKeys<SceneObject>());
        if (state != State.Uninitialized) return;
        state = State.Initializing;
        Assets.LoadAll<RecipesAsset>().Then(OnRecipesLoaded);
    }

    /// <summary>Adds the recipes of a table, except for known ones.</summary>
    public void AddRecipesAsset(RecipesAsset asset)
    {
        var known = recipeTable.Count;
        foreach (var row in asset.dataArray)
            if (addedRecipes.Add(row)) recipeTable.Add(new RecipeTuple(row));
        if (HasInitialized && recipeTable.Count > known) onRecipesAddedEvent.Raise();
    }

    /// <summary>Allows rooms to contain the items and characters of a list.</summary>
    public void AddAssets(AssetList assets)
    {
        foreach (var name in GetNames(assets)) AddPrefabLocation(name, "");
    }

    /// <param name="location">Where the template comes from. Ignored, because templates are found by their names.</param>
    public void AddPrefabLocation(string name, string location) => inGamePrefabs.Add(name);

    public void RemoveAssets(AssetList assets) => inGamePrefabs.ExceptWith(GetNames(assets));

    /// <summary>Saves the current names as those that belong to the game. For tools that build content.</summary>
    public void SerializeAndSavePrefabLocationsMap() => prefabNameList = [.. inGamePrefabs];

    /// <summary>Removes all names from the set, which stays the same object. For tools that build content.</summary>
    public void ResetPrefabLocationsMap() => inGamePrefabs.Clear();

    void IListsTemplates.AddTemplates(IReadOnlyList<TemplateOutline> templates) =>
        prefabNameList = [.. prefabNameList.Union(templates.Select(static template => template.Key))];

    private void OnRecipesLoaded(IReadOnlyList<RecipesAsset>? tables)
    {
        if (tables is null)
        {
            Log.Error($"{Name} - Error loading recipes - Operation not valid!");
            state = State.Uninitialized;
            return;
        }
        foreach (var table in tables) AddRecipesAsset(table);
        Log.Info("RecipeBook: Recompiled Successfully!");
        state = State.Initialized;
        onInitialized.Raise();
    }

    private static IEnumerable<string> GetNames(AssetList assets) =>
        (assets.dataArray ?? []).Concat(assets.charactersArray ?? []).Select(static row => row.name).OfType<string>();
}
