using Engine.Drawing;
using Engine.Objects;
using static Game.Characters.Wardrobe.CharacterCustomizationData;

namespace Game.Characters.Wardrobe;

/// <summary>Knows who is being dressed. Each choice goes to all who are her, in the room and in the mirror, and is then written down.</summary>
public sealed class CharacterCustomizationDelegate : Component
{
    // An outfit is all that one wears. These change one thing of it.
    private static readonly CustomizationType[] Pieces = [CustomizationType.Pants, CustomizationType.Shoes, CustomizationType.Extras];

    [Setup] private CharacterPicker? characterPicker;
    [Setup] private CharacterCustomizationMenu customizationMenu = null!;
    [Setup] private CustomizationSerializer serializer = null!;

    private readonly Dictionary<string, List<CharacterCustomizer>> characterToCustomizerMap = [];
    private readonly HashSet<string> characterWithNewUnlocks = [];
    private string? currentCharacter;

    /// <summary>There are new outfits that nobody has looked at.</summary>
    public bool HasNewUnlocks => characterWithNewUnlocks.Count > 0;

    /// <summary>Who was dressed last.</summary>
    public string? CurrentCharacter => currentCharacter;

    protected override void OnCreated()
    {
        characterPicker?.Initialize(OnCharacterSelected);
        CharacterCustomizer.OnCustomizerCreatedEvent += OnCustomizerCreated;
        CharacterCustomizer.OnCustomizerEnabledEvent += OnCustomizerCreated;
        ColorSelect.OnColorSelectedEvent += OnColorSelected;
        ColorSelect.OnColorUpdatedEvent += OnColorUpdated;
        customizationMenu.onOutfitSelectedEvent += OnCustomizationSelected;
        customizationMenu.OnOutfitUnlockedEvent += OnCharacterItemsUnlocked;
    }

    protected override void OnDestroyed()
    {
        CharacterCustomizer.OnCustomizerCreatedEvent -= OnCustomizerCreated;
        CharacterCustomizer.OnCustomizerEnabledEvent -= OnCustomizerCreated;
        ColorSelect.OnColorSelectedEvent -= OnColorSelected;
        ColorSelect.OnColorUpdatedEvent -= OnColorUpdated;
        customizationMenu.onOutfitSelectedEvent -= OnCustomizationSelected;
        customizationMenu.OnOutfitUnlockedEvent -= OnCharacterItemsUnlocked;
    }

    /// <summary>Opens the dressing room for somebody.</summary>
    public void SelectCharacterFromObjectPicker(string characterID) => OnCharacterSelected(characterID);

    public void MarkUnlocksAsSeenForCharacter(string characterID)
    {
        if (characterWithNewUnlocks.Remove(characterID)) characterPicker?.ShowNotificationDot(characterID, isShown: false);
    }

    /// <summary>A haircut that somebody got elsewhere than before the mirror. Whoever else is her has it as well.</summary>
    public void GiveHair(string characterName, Skin hair) => OnCustomizationSelected(characterName, CustomizationType.Hair, hair);

    /// <summary>The same with a dye.</summary>
    public void DyeHair(string characterName, Color color)
    {
        Dye(characterName, CustomizationType.HairColor, color);
        serializer.SaveCustomization(characterName, CustomizationType.HairColor, color, color.ToHsv().Z);
    }

    public bool CharacterHasNewUnlocks(string characterID) => characterWithNewUnlocks.Contains(characterID);

    private void OnCharacterSelected(string characterName)
    {
        currentCharacter = characterName;
        customizationMenu.Show(characterName);
        characterPicker?.Dismiss();
    }

    private void OnCharacterItemsUnlocked(string characterName)
    {
        characterWithNewUnlocks.Add(characterName);
        characterPicker?.ShowNotificationDot(characterName);
    }

    private void OnCustomizerCreated(CharacterCustomizer characterCustomizer)
    {
        // Whoever isn't met again would keep in memory the place where she was.
        foreach (var known in characterToCustomizerMap.Values) known.RemoveGone();
        if (!characterToCustomizerMap.TryGetValue(characterCustomizer.CharacterName, out var all)) characterToCustomizerMap[characterCustomizer.CharacterName] = all = [];
        if (!all.Contains(characterCustomizer)) all.Add(characterCustomizer);
    }

    private void OnCustomizationSelected(string characterName, CustomizationType type, Skin skin)
    {
        if (!characterToCustomizerMap.TryGetValue(characterName, out var all)) return;
        all.RemoveGone();
        if (type == CustomizationType.Top) TakeOffWhatItReplaces(characterName, skin, all);
        foreach (var customizer in all) customizer.SetSkin(skin, type);
        serializer.SaveCustomization(characterName, type, skin);
    }

    /// <summary>
    /// She shall look like the picture on the button. A crown stays on if the outfit has no hat, and the outfit that she wears already changes nothing:
    /// it is chosen again whenever the room opens.
    /// </summary>
    private void TakeOffWhatItReplaces(string characterName, Skin outfit, List<CharacterCustomizer> all)
    {
        if (all is not [var one, ..] || one.GetSkin(CustomizationType.Top) == outfit) return;
        foreach (var piece in Pieces)
        {
            if (one.GetSkin(piece)?.Wear.Keys.Any(outfit.Wear.ContainsKey) != true) continue;
            foreach (var customizer in all) customizer.TakeOff(piece);
            serializer.GetCustomizationData(characterName)?.Set(piece, "");
        }
    }

    private void OnColorSelected(CustomizationType customizationType, Color color, float value, string colorInHex)
    {
        if (Dye(customizationType, color)) serializer.SaveCustomization(currentCharacter!, customizationType, color, value);
    }

    private void OnColorUpdated(CustomizationType customizationType, Color color, float value, string colorInHex)
    {
        if (!Dye(customizationType, color)) return;
        var record = serializer.GetCustomizationData(currentCharacter!);
        var chosen = customizationType == CustomizationType.SkinColor ? record?.SkinColor : record?.HairColor;
        // The slider may be the first that is touched: then the colour is the one that she has by herself.
        if (string.IsNullOrWhiteSpace(chosen) && Color.TryParse(colorInHex, out var own)) serializer.SaveCustomization(currentCharacter!, customizationType, own, value);
        else serializer.SaveCustomization(currentCharacter!, customizationType, value);
    }

    /// <summary>Colours everybody who is her; false if nobody is being dressed, since walls are painted with the same palettes.</summary>
    private bool Dye(CustomizationType type, Color color) => customizationMenu.IsReady && currentCharacter is not null && Dye(currentCharacter, type, color);

    private bool Dye(string characterName, CustomizationType type, Color color)
    {
        if (!characterToCustomizerMap.TryGetValue(characterName, out var all)) return false;
        all.RemoveGone();
        foreach (var customizer in all) customizer.SetColor(color, type);
        return true;
    }
}
