using Engine.Drawing;
using Engine.Objects;
using Game.GalleryClient;
using Game.WorldModel.DiyObjects;
using static Game.Characters.Wardrobe.CharacterCustomizationData;

namespace Game.Characters.Wardrobe;

/// <summary>Applies each choice in the dressing room to all copies of the character, also the one in the mirror, and saves it.</summary>
public sealed class CharacterCustomizationDelegate : Component
{
    // An outfit covers the whole body. These types replace single pieces of it.
    private static readonly CustomizationType[] Pieces = [CustomizationType.Pants, CustomizationType.Shoes, CustomizationType.Extras];

    [Setup] private CharacterPicker? characterPicker;
    [Setup] private CharacterCustomizationMenu customizationMenu = null!;
    [Setup] private CustomizationSerializer serializer = null!;

    private readonly Dictionary<string, List<CharacterCustomizer>> characterToCustomizerMap = [];
    private readonly HashSet<string> characterWithNewUnlocks = [];
    private string? currentCharacter;

    /// <summary>Raised with the character's name when its hair was changed outside the dressing room.</summary>
    public event Action<string>? OnHairChangedEvent;

    /// <summary>Whether there are new outfits that the player hasn't looked at.</summary>
    public bool HasNewUnlocks => characterWithNewUnlocks.Count > 0;

    /// <summary>Name of the character that was dressed last.</summary>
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

    /// <summary>Opens the dressing room for a character.</summary>
    public void SelectCharacterFromObjectPicker(string characterID) => OnCharacterSelected(characterID);

    public void MarkUnlocksAsSeenForCharacter(string characterID)
    {
        if (characterWithNewUnlocks.Remove(characterID)) characterPicker?.ShowNotificationDot(characterID, isShown: false);
    }

    /// <summary>Gives a character a haircut that was chosen outside the dressing room.</summary>
    public void SetHair(string characterName, Skin hair)
    {
        OnCustomizationSelected(characterName, CustomizationType.Hair, hair);
        OnHairChangedEvent.Raise(characterName);
    }

    /// <summary>Gives a character a hair colour that was chosen outside the dressing room.</summary>
    public void SetHairColor(string characterName, Color color)
    {
        ApplyColor(characterName, CustomizationType.HairColor, color);
        serializer.SaveCustomization(characterName, CustomizationType.HairColor, color, color.ToHsv().Z);
        OnHairChangedEvent.Raise(characterName);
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
        // References to destroyed characters would keep their whole scene in memory.
        foreach (var list in characterToCustomizerMap.Values) list.RemoveDestroyed();
        if (!characterToCustomizerMap.TryGetValue(characterCustomizer.CharacterName, out var customizers))
            characterToCustomizerMap[characterCustomizer.CharacterName] = customizers = [];
        if (!customizers.Contains(characterCustomizer)) customizers.Add(characterCustomizer);
    }

    private void OnCustomizationSelected(string characterName, CustomizationType type, Skin skin)
    {
        if (!characterToCustomizerMap.TryGetValue(characterName, out var customizers)) return;
        customizers.RemoveDestroyed();
        // The dressing room selects what the character wears again whenever it opens.
        if (customizers is [var first, ..] && first.GetSkin(type) != skin)
        {
            if (type == CustomizationType.Top) TakeOffReplacedPieces(characterName, skin, customizers);
            AllowUpload(characterName);
        }
        foreach (var customizer in customizers) customizer.SetSkin(skin, type);
        serializer.SaveCustomization(characterName, type, skin);
    }

    /// <summary>Allows another upload of an own character to the gallery, because it looks different now.</summary>
    private static void AllowUpload(string characterName)
    {
        if (DIYObjectLibrary.Instance?.HasGameObject(DiyObjectType.PresetCharacter, characterName) == true)
            UploadedObjectLibrary.DeleteFromLibrary(DIYObjectLibrary.GetNameWithoutDeviceId(characterName), isScene: false);
    }

    /// <summary>
    /// Takes off single pieces that would hide parts of a new outfit, so that the character looks like the picture on the button.
    /// </summary>
    private void TakeOffReplacedPieces(string characterName, Skin outfit, List<CharacterCustomizer> customizers)
    {
        foreach (var piece in Pieces)
        {
            if (customizers[0].GetSkin(piece)?.Wear.Keys.Any(outfit.Wear.ContainsKey) != true) continue;
            foreach (var customizer in customizers) customizer.TakeOff(piece);
            serializer.GetCustomizationData(characterName)?.Set(piece, "");
        }
    }

    private void OnColorSelected(CustomizationType customizationType, Color color, float value, string colorInHex)
    {
        if (ApplyColor(customizationType, color)) serializer.SaveCustomization(currentCharacter!, customizationType, color, value);
    }

    private void OnColorUpdated(CustomizationType customizationType, Color color, float value, string colorInHex)
    {
        if (!ApplyColor(customizationType, color)) return;
        var record = serializer.GetCustomizationData(currentCharacter!);
        var savedColor = customizationType == CustomizationType.SkinColor ? record?.SkinColor : record?.HairColor;
        // If the slider is moved before a colour is chosen, the character's own colour has to be saved, too.
        if (string.IsNullOrWhiteSpace(savedColor) && Color.TryParse(colorInHex, out var ownColor))
            serializer.SaveCustomization(currentCharacter!, customizationType, ownColor, value);
        else serializer.SaveCustomization(currentCharacter!, customizationType, value);
    }

    /// <summary>Colours the character that is being dressed. Returns false if there is none, since walls use the same palettes.</summary>
    private bool ApplyColor(CustomizationType type, Color color) =>
        customizationMenu.IsReady && currentCharacter is not null && ApplyColor(currentCharacter, type, color);

    private bool ApplyColor(string characterName, CustomizationType type, Color color)
    {
        if (!characterToCustomizerMap.TryGetValue(characterName, out var customizers)) return false;
        customizers.RemoveDestroyed();
        foreach (var customizer in customizers) customizer.SetColor(color, type);
        AllowUpload(characterName);
        return true;
    }
}
