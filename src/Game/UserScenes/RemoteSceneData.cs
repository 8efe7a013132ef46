using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Game.Characters;
using Game.Kitchen.Recipes;
using Game.WorldModel.Made;

namespace Game.UserScenes;

/// <summary>A place that players can get. Its name is what they read.</summary>
[AnnouncesPack]
public sealed class RemoteSceneData : Asset
{
    /// <summary>The scene that it opens.</summary>
    [Setup] public string sceneName { get; private set; } = "";

    [Setup] public Picture? icon { get; private set; }

    /// <summary>Stands for the things that it brings, in the menu of packs. Without one it is no pack.</summary>
    [Setup] public Picture? packImage { get; private set; }

    /// <summary>The name of its own catalogue on the content network; blank if it needs none.</summary>
    [Setup] public string remoteKey { get; private set; } = "";

    /// <summary>Stands for everything that it is made of.</summary>
    [Setup] public string label { get; private set; } = "";

    /// <summary>The things and people that rooms may hold with it, and what people think of them.</summary>
    [Setup] public AssetReference<AssetList> assetList { get; private set; }

    /// <summary>What can be cooked with it.</summary>
    [Setup] public AssetReference<RecipesAsset> recipes { get; private set; }

    /// <summary>Clothes, walls and floors that come with it.</summary>
    [Setup] public List<SubSkinsDB> subSkinsDBs { get; private set; } = [];

    /// <summary>People who come with it and can be called from then on.</summary>
    [Setup] public AssetReference<CharacterDataList> characterList { get; private set; }

    /// <summary>Ready-made things that it offers.</summary>
    [Setup] public AssetReference<PreMadeDiyObjectsList> premadeObejctsRef { get; private set; }

    /// <summary>Where its own catalogue is; empty if it needs none.</summary>
    public string CatalogPath => string.IsNullOrWhiteSpace(remoteKey) ? "" : $"{AddressablesRuntimeData.RemoteURL}/{remoteKey}.json";
}
