using Engine;
using Engine.Content;
using Engine.Objects;

namespace Game.Kitchen.Recipes;

/// <summary>
/// Knows what can be made, and from what, and makes it. It also names the things that saved rooms may hold.
/// There is one for the whole game; packs add to it.
/// </summary>
public sealed partial class RecipeBook : Asset, IListsTemplates
{
    private readonly HashSet<RecipesAssetData> addedRecipes = [];

    /// <summary>The templates that come with the game. Nobody has to write them down.</summary>
    [Setup] private string[] prefabNameList = [];

    private State state;

    /// <summary>All recipes are known.</summary>
    public event Action? onInitialized;

    /// <summary>A pack has brought recipes after that.</summary>
    public event Action? onRecipesAddedEvent;

    public enum State { Uninitialized, Initializing, Initialized }

    public bool HasInitialized => state == State.Initialized;

    public bool IsInitializing => state == State.Initializing;

    /// <summary>All recipes, in their order.</summary>
    public HashSet<RecipeTuple> recipeTable { get; } = [];

    /// <summary>The templates that saved records may name. Others keep this very set: packs that come later add their names to it.</summary>
    public HashSet<string> inGamePrefabs { get; } = [];

    /// <summary>Reads all recipe tables, once. After a failure the next call tries again, and nothing is lost that packs have added meanwhile.</summary>
    public void InitializeRecipes()
    {
        // Always, and before anything else: what is not named here would be missing from the rooms.
        inGamePrefabs.UnionWith(prefabNameList);
        inGamePrefabs.UnionWith(Assets.Keys<SceneObject>());
        if (state != State.Uninitialized) return;
        state = State.Initializing;
        Assets.LoadAll<RecipesAsset>().Then(OnRecipesLoaded);
    }

    /// <summary>Adds the recipes of a table; those that are known already are left out.</summary>
    public void AddRecipesAsset(RecipesAsset asset)
    {
        var known = recipeTable.Count;
        foreach (var row in asset.dataArray)
            if (addedRecipes.Add(row)) recipeTable.Add(new RecipeTuple(row));
        if (HasInitialized && recipeTable.Count > known) onRecipesAddedEvent.Raise();
    }

    /// <summary>Adds the things and people of a list to those that rooms may hold.</summary>
    public void AddAssets(AssetList assets)
    {
        foreach (var name in NamesOf(assets)) AddPrefabLocation(name, "");
    }

    /// <param name="location">Where the template comes from. Content knows that by itself.</param>
    public void AddPrefabLocation(string name, string location) => inGamePrefabs.Add(name);

    public void RemoveAssets(AssetList assets) => inGamePrefabs.ExceptWith(NamesOf(assets));

    /// <summary>Keeps the names as they are now as those that come with the game; for those who put its content together.</summary>
    public void SerializeAndSavePrefabLocationsMap() => prefabNameList = [.. inGamePrefabs];

    /// <summary>Forgets all names, for the same people. Whoever keeps the set goes on with this very one.</summary>
    public void ResetPrefabLocationsMap() => inGamePrefabs.Clear();

    void IListsTemplates.AddTemplates(IReadOnlyList<TemplateOutline> templates) => prefabNameList = [.. prefabNameList.Union(templates.Select(static template => template.Key))];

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

    private static IEnumerable<string> NamesOf(AssetList assets) =>
        (assets.dataArray ?? []).Concat(assets.charactersArray ?? []).Select(static row => row.name).OfType<string>();
}
