using Engine.Content;
using Engine.Objects;

namespace Game.Characters;

/// <summary>Skins that a downloaded place adds to those of the game.</summary>
[AllowsMissingPacks]
public sealed class SubSkinsDB : Asset
{
    [Setup] private List<AssetReference<Skin>> skinRefs = [];
    [Setup] private SkinsDB? skinDB;

    public IReadOnlyList<AssetReference<Skin>> SkinRefs => skinRefs;

    public void Initialize(string sceneName) => skinDB?.InitializeDownloadableOutfits(this, sceneName);

    public void RemoveSkins() => skinDB?.RemoveSubSkins(this);
}
