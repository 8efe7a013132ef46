using Engine.Objects;

namespace Game.Characters.Wardrobe;

/// <summary>Everything that a character can wear. Characters with the same body share it.</summary>
public sealed class CharacterCustomizationData : Asset
{
    [Setup] private string characterName = "";
    [Setup] private SkinsDB? topsDB;
    [Setup] private SkinsDB? pantsDB;
    [Setup] private SkinsDB? shoesDB;
    [Setup] private SkinsDB? hairDB;
    [Setup] private SkinsDB? extrasDB;

    private Dictionary<CustomizationType, SkinsDB?>? skinsDBMap;

    /// <summary>The kinds of looks that can be chosen for a character. Clothes are worn in this order, the last on top.</summary>
    public enum CustomizationType { None, Hair, Top, Pants, Shoes, Extras, SkinColor, HairColor }

    public string CharacterName => characterName;

    public SkinsDB? TopsDB => topsDB;

    public SkinsDB? PantsDB => pantsDB;

    public SkinsDB? ShoesDB => shoesDB;

    public SkinsDB? HairDB => hairDB;

    public SkinsDB? ExtrasDB => extrasDB;

    public void Initialize() => skinsDBMap ??= new()
    {
        [CustomizationType.Top] = topsDB,
        [CustomizationType.Pants] = pantsDB,
        [CustomizationType.Shoes] = shoesDB,
        [CustomizationType.Hair] = hairDB,
        [CustomizationType.Extras] = extrasDB,
    };

    /// <summary>Returns all skins of a type, null for colours.</summary>
    public SkinsDB? GetSkinsDB(CustomizationType type)
    {
        Initialize();
        return skinsDBMap!.GetValueOrDefault(type);
    }
}
