using Engine.Drawing;
using Engine.Objects;
using Game.Behaviours.Looks;
using Game.WorldModel;
using static Game.Characters.Wardrobe.CharacterCustomizationData;

namespace Game.Characters.Wardrobe;

/// <summary>Dresses, combs and dyes a person. It knows what she wears by herself, and says when she appears, so that she is given what was chosen for her.</summary>
public sealed class CharacterCustomizer : Component
{
    [Setup] private Skin? defaultTop;
    [Setup] private Color defaultSkinColor = default;
    [Setup] private Skin? defaultHair;
    [Setup] private Color defaultHairColor = default;
    [Setup] private Reskinner? topReskinner;
    [Setup] private Reskinner? pantsReskinner;
    [Setup] private Reskinner? shoesReskinner;
    [Setup] private Reskinner? extrasReskinner;
    [Setup] private Reskinner? hairReskinner;
    [Setup] private Recolorer? hairRecolorer;
    [Setup] private Recolorer? bodyRecolorer;
    [Setup] private CharacterCustomizationData? characterCustomizationData;

    private readonly Dictionary<CustomizationType, Skin> defaultSkinMap = [];
    private readonly Dictionary<CustomizationType, Color> defaultColorMap = [];
    private Dictionary<CustomizationType, Reskinner?> reskinnersMap = [];
    private Dictionary<CustomizationType, Recolorer?> recolorerMap = [];
    private Base? _base;
    private bool hasInitialized;

    /// <summary>Somebody appeared for the first time.</summary>
    public static event Action<CharacterCustomizer>? OnCustomizerCreatedEvent;

    /// <summary>Somebody appeared, perhaps again.</summary>
    public static event Action<CharacterCustomizer>? OnCustomizerEnabledEvent;

    /// <summary>The size of a body. It decides what fits.</summary>
    public enum CharacterType { None, Baby, Child, Adult }

    [Setup] public CharacterType characterType { get; private set; }

    /// <summary>Whose clothes these are: the name of her template, or the one that a player gave her.</summary>
    public string CharacterName { get; private set; } = "";

    public CharacterCustomizationData? CharacterCustomizationData => characterCustomizationData;

    protected override void OnCreated()
    {
        _base = Get<Base>();
        FindName();
        characterCustomizationData?.Initialize();
        reskinnersMap = new()
        {
            [CustomizationType.Top] = topReskinner,
            [CustomizationType.Pants] = pantsReskinner,
            [CustomizationType.Shoes] = shoesReskinner,
            [CustomizationType.Hair] = hairReskinner,
            [CustomizationType.Extras] = extrasReskinner,
        };
        recolorerMap = new() { [CustomizationType.SkinColor] = bodyRecolorer, [CustomizationType.HairColor] = hairRecolorer };
    }

    protected override void OnEnabled()
    {
        FindName(); // it may have changed since
        OnCustomizerEnabledEvent.Raise(this);
    }

    protected override void OnStarted() => Initialize();

    public void Initialize()
    {
        if (hasInitialized) return;
        FindName();
        OnCustomizerCreatedEvent.Raise(this);
        hasInitialized = true;
    }

    /// <summary>A likeness has no name of its own: this tells whose clothes it wears.</summary>
    public void TakeNameOf(Character character) => CharacterName = character.GetName();

    public void SetSkin(Skin skin, CustomizationType type) => reskinnersMap.GetValueOrDefault(type)?.Skin(skin);

    public void SetColor(Color color, CustomizationType type) => recolorerMap.GetValueOrDefault(type)?.Recolor(color);

    /// <summary>Takes off a single piece, such as a hat; the outfit is seen again.</summary>
    public void TakeOff(CustomizationType type) => reskinnersMap.GetValueOrDefault(type)?.TakeOff();

    /// <summary>What she wears; nothing if she was never given any of this kind.</summary>
    public Skin? GetSkin(CustomizationType type) => reskinnersMap.GetValueOrDefault(type)?.CurrentSkin;

    /// <summary>Six digits, without the sign in front.</summary>
    public string GetColorAsHex(CustomizationType type) => recolorerMap.GetValueOrDefault(type)?.CurrentColorHex ?? "";

    /// <summary>What she was given last for want of any choice.</summary>
    public Skin? GetDefaultSkin(CustomizationType type) => defaultSkinMap.GetValueOrDefault(type);

    /// <summary>The colour that she was given last for want of any choice.</summary>
    public string? GetDefaultColorAsHex(CustomizationType type) => defaultColorMap.TryGetValue(type, out var color) ? color.ToHex() : null;

    public void ResetToDefault() => SetDefaultCustomization();

    /// <summary>Makes her look as she does by herself. Single pieces stay on.</summary>
    public void SetDefaultCustomization()
    {
        defaultSkinMap.Clear();
        defaultColorMap.Clear();
        if (PutOn(defaultTop, CustomizationType.Top)) defaultSkinMap[CustomizationType.Top] = defaultTop!;
        if (PutOn(defaultHair, CustomizationType.Hair)) defaultSkinMap[CustomizationType.Hair] = defaultHair!;
        if (Dye(defaultSkinColor, CustomizationType.SkinColor)) defaultColorMap[CustomizationType.SkinColor] = defaultSkinColor;
        if (Dye(defaultHairColor, CustomizationType.HairColor)) defaultColorMap[CustomizationType.HairColor] = defaultHairColor;
    }

    /// <summary>Gives her what was chosen. Where nothing was, she gets her own only as long as nothing else was chosen before it: she may be half dressed already.</summary>
    public void SetCustomizationFromData(CustomizationSerializer.CharacterData record)
    {
        var isDressed = PutOn(Find(record.Top, CustomizationType.Top), CustomizationType.Top);
        if (!isDressed) PutOn(defaultTop, CustomizationType.Top);
        PutOn(Find(record.Pants, CustomizationType.Pants), CustomizationType.Pants);
        PutOn(Find(record.Shoes, CustomizationType.Shoes), CustomizationType.Shoes);
        if (PutOn(Find(record.Hair, CustomizationType.Hair), CustomizationType.Hair)) isDressed = true;
        else if (!isDressed) PutOn(defaultHair, CustomizationType.Hair);
        PutOn(Find(record.Extras, CustomizationType.Extras), CustomizationType.Extras);

        var isColoured = Dye(Mix(record.SkinColor, record.SkinColorValue), CustomizationType.SkinColor) || isDressed;
        if (!isColoured) Dye(defaultSkinColor, CustomizationType.SkinColor);
        if (!Dye(Mix(record.HairColor, record.HairColorValue), CustomizationType.HairColor) && !isColoured) Dye(defaultHairColor, CustomizationType.HairColor);
    }

    private void FindName() => CharacterName = _base?.GetName() ?? CharacterName;

    private Skin? Find(string? name, CustomizationType type) =>
        string.IsNullOrWhiteSpace(name) ? null : characterCustomizationData?.GetSkinsDB(type)?.FetchSkin(name);

    /// <summary>A colour of the palette, as bright as the slider made it. 0 stands for its own brightness, there as here.</summary>
    private static Color Mix(string? hexColor, float brightness)
    {
        if (!Color.TryParse(hexColor, out var color)) return default;
        var hsv = color.ToHsv();
        return Color.FromHsv(hsv.X, hsv.Y, brightness > 0 ? MathF.Min(brightness, 1) : hsv.Z);
    }

    private bool PutOn(Skin? skin, CustomizationType type)
    {
        if (skin is null) return false;
        SetSkin(skin, type);
        return true;
    }

    private bool Dye(Color color, CustomizationType type)
    {
        if (color == default) return false;
        SetColor(color, type);
        return true;
    }
}
