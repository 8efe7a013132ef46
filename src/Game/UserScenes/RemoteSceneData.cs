using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Game.Characters;
using Game.Kitchen.Recipes;
using Game.WorldModel.DiyObjects;

namespace Game.UserScenes;

/// <summary>A place that players can download. Its asset name is displayed.</summary>
[AllowsMissingPacks]
public sealed class RemoteSceneData : Asset
{
    /// <summary>The name of the scene that is opened.</summary>
    [Setup] public string sceneName { get; private set; } = "";

    [Setup] public Picture? icon { get; private set; }

    /// <summary>The picture for the place's items in the menu of packs. Places without one aren't listed there.</summary>
    [Setup] public Picture? packImage { get; private set; }

    /// <summary>The name of its own catalogue on the content network; blank if it needs none.</summary>
    [Setup] public string remoteKey { get; private set; } = "";

    /// <summary>The label of everything that belongs to the place.</summary>
    [Setup] public string label { get; private set; } = "";

    /// <summary>The place's items and characters, and how characters react to the items.</summary>
    [Setup] public AssetReference<AssetList> assetList { get; private set; }

    /// <summary>Recipes that come with the place.</summary>
    [Setup] public AssetReference<RecipesAsset> recipes { get; private set; }

    /// <summary>Clothes, walls and floors that come with the place.</summary>
    [Setup] public List<SubSkinsDB> subSkinsDBs { get; private set; } = [];

    /// <summary>Characters that come with the place and can then be used everywhere.</summary>
    [Setup] public AssetReference<CharacterDataList> characterList { get; private set; }

    /// <summary>Ready-made items that come with the place.</summary>
    [Setup] public AssetReference<PreMadeDiyObjectsList> premadeObejctsRef { get; private set; }

    /// <summary>The address of the place's own catalogue; empty if it needs none.</summary>
    public string CatalogPath => string.IsNullOrWhiteSpace(remoteKey) ? "" : $"{AddressablesRuntimeData.RemoteURL}/{remoteKey}.json";
}
