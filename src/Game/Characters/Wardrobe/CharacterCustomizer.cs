using Engine.Drawing;
using Engine.Objects;
using Game.Behaviours.Looks;
using Game.WorldModel;
using static Game.Characters.Wardrobe.CharacterCustomizationData;

namespace Game.Characters.Wardrobe;

/// <summary>
/// Changes the clothes, hair and colours of a character, and knows the default ones.
/// Its events let <see cref="CustomizationSerializer"/> apply the player's choices when a character appears.
/// </summary>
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

    /// <summary>Raised when a character appears for the first time.</summary>
    public static event Action<CharacterCustomizer>? OnCustomizerCreatedEvent;

    /// <summary>Raised whenever a character appears.</summary>
    public static event Action<CharacterCustomizer>? OnCustomizerEnabledEvent;

    /// <summary>The size of a body, which decides which clothes fit.</summary>
    public enum CharacterType { None, Baby, Child, Adult }

    [Setup] public CharacterType characterType { get; private set; }

    /// <summary>The name under which choices are saved: that of the character's template, or the one that a player gave it.</summary>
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
        FindName(); // the name may have changed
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

    /// <summary>Sets the character whose saved clothes this copy wears. Previews have no name of their own.</summary>
    public void SetNameFrom(Character character) => CharacterName = character.GetName();

    public void SetSkin(Skin skin, CustomizationType type) => reskinnersMap.GetValueOrDefault(type)?.Skin(skin);

    public void SetColor(Color color, CustomizationType type) => recolorerMap.GetValueOrDefault(type)?.Recolor(color);

    /// <summary>Takes off a single piece, such as a hat. The outfit below becomes visible.</summary>
    public void TakeOff(CustomizationType type) => reskinnersMap.GetValueOrDefault(type)?.TakeOff();

    /// <summary>Returns what the character wears, null if nothing of this type was ever put on.</summary>
    public Skin? GetSkin(CustomizationType type) => reskinnersMap.GetValueOrDefault(type)?.CurrentSkin;

    /// <summary>Returns the colour as six hexadecimal digits, without "#".</summary>
    public string GetColorAsHex(CustomizationType type) => recolorerMap.GetValueOrDefault(type)?.CurrentColorHex ?? "";

    /// <summary>Returns the skin that <see cref="SetDefaultCustomization"/> applied last, null for none.</summary>
    public Skin? GetDefaultSkin(CustomizationType type) => defaultSkinMap.GetValueOrDefault(type);

    /// <summary>Returns the colour that <see cref="SetDefaultCustomization"/> applied last, null for none.</summary>
    public string? GetDefaultColorAsHex(CustomizationType type) => defaultColorMap.TryGetValue(type, out var color) ? color.ToHex() : null;

    public void ResetToDefault() => SetDefaultCustomization();

    /// <summary>Gives the character its default clothes, hair and colours. Single pieces stay on.</summary>
    public void SetDefaultCustomization()
    {
        defaultSkinMap.Clear();
        defaultColorMap.Clear();
        if (PutOn(defaultTop, CustomizationType.Top)) defaultSkinMap[CustomizationType.Top] = defaultTop!;
        if (PutOn(defaultHair, CustomizationType.Hair)) defaultSkinMap[CustomizationType.Hair] = defaultHair!;
        if (ApplyColor(defaultSkinColor, CustomizationType.SkinColor)) defaultColorMap[CustomizationType.SkinColor] = defaultSkinColor;
        if (ApplyColor(defaultHairColor, CustomizationType.HairColor)) defaultColorMap[CustomizationType.HairColor] = defaultHairColor;
    }

    /// <summary>
    /// Applies what was chosen for the character. The default top, hair, skin colour and hair colour are applied in this order
    /// up to the first one that was chosen, since the character may already be partly dressed.
    /// </summary>
    public void SetCustomizationFromData(CustomizationSerializer.CharacterData record)
    {
        var isDressed = PutOn(Find(record.Top, CustomizationType.Top), CustomizationType.Top);
        if (!isDressed) PutOn(defaultTop, CustomizationType.Top);
        PutOn(Find(record.Pants, CustomizationType.Pants), CustomizationType.Pants);
        PutOn(Find(record.Shoes, CustomizationType.Shoes), CustomizationType.Shoes);
        if (PutOn(Find(record.Hair, CustomizationType.Hair), CustomizationType.Hair)) isDressed = true;
        else if (!isDressed) PutOn(defaultHair, CustomizationType.Hair);
        PutOn(Find(record.Extras, CustomizationType.Extras), CustomizationType.Extras);

        var isColoured = ApplyColor(ApplyBrightness(record.SkinColor, record.SkinColorValue), CustomizationType.SkinColor) || isDressed;
        if (!isColoured) ApplyColor(defaultSkinColor, CustomizationType.SkinColor);
        if (!ApplyColor(ApplyBrightness(record.HairColor, record.HairColorValue), CustomizationType.HairColor) && !isColoured)
            ApplyColor(defaultHairColor, CustomizationType.HairColor);
    }

    private void FindName() => CharacterName = _base?.GetName() ?? CharacterName;

    private Skin? Find(string? name, CustomizationType type) =>
        string.IsNullOrWhiteSpace(name) ? null : characterCustomizationData?.GetSkinsDB(type)?.FetchSkin(name);

    /// <summary>Returns a colour of the palette with the brightness of the slider. At 0, it keeps its own brightness.</summary>
    private static Color ApplyBrightness(string? hexColor, float brightness)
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

    private bool ApplyColor(Color color, CustomizationType type)
    {
        if (color == default) return false;
        SetColor(color, type);
        return true;
    }
}
