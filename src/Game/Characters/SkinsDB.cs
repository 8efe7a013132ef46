using Engine;
using Engine.Objects;

namespace Game.Characters;

/// <summary>Looks that belong together, by name.</summary>
public sealed class SkinsDB : Asset
{
    [Setup] private List<Skin> skins = [];
    [Setup] private Skin? commonSkinData;

    private Dictionary<string, Skin>? nameToSkinMap;

    public IReadOnlyList<Skin> Skins => skins;

    public void Initialize()
    {
        if (nameToSkinMap is not null) return;
        nameToSkinMap = [];
        commonSkinData?.Initialize(null);
        foreach (var skin in skins)
        {
            if (!nameToSkinMap.TryAdd(skin.Name, skin)) Log.Warning($"A skin with name '{skin.Name}' is already present in the '{Name}'");
            skin.Initialize(commonSkinData);
        }
    }

    public Skin? FetchSkin(string skinName)
    {
        Initialize();
        return nameToSkinMap!.GetValueOrDefault(skinName);
    }
}
