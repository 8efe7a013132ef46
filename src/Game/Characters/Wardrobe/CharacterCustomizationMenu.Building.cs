using System.Numerics;
using Engine;
using Engine.Animation;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Audio;
using Game.Behaviours.Looks;
using Game.WorldModel;
using static Game.Characters.Wardrobe.CharacterCustomizationData;

namespace Game.Characters.Wardrobe;

// The character in the mirror, and the buttons for everything that it can wear. Both are created when they are first needed, and kept.
public sealed partial class CharacterCustomizationMenu
{
    private const double MAX_TIME_TO_SPAWN_BUTTON = 0.01;

    [Setup] private SceneObject characterPlacement = null!;
    // Scales of characters in the mirror, in interface units per world unit.
    [Setup] private Dictionary<CharacterCustomizer.CharacterType, float> sizes = [];
    [Setup] private List<CharacterTypeToPrefabsData> outfitSelectButtonTemplates = [];

    private readonly Dictionary<string, CharacterCustomizer> characterCustomizerMap = [];
    // Characters with the same body share the buttons.
    private readonly Dictionary<SkinsDB, List<OutfitSelectButton>> skinsDbToButtonsMap = [];
    private readonly Dictionary<Skin, List<OutfitSelectButton>> skinToButtonsMap = [];

    private void CreateSection(TabSectionData section)
    {
        tabOverlay.Create(section);
        if (tabOverlay.GetSection(section.sectionName) is OutfitTabSection outfits && section.type == CustomizationType.Top)
            outfitSection = outfits;
        if (section.type == CustomizationType.SkinColor) FillColorSection(section, skinColorData);
        if (section.type == CustomizationType.HairColor) FillColorSection(section, hairColorData);
    }

    private void FillColorSection(TabSectionData section, ColorData colors)
    {
        (tabOverlay.GetSection(section.sectionName) as ColorSelect)?.SetCustomizationType(section.type);
        foreach (var hexColor in colors.HexColors)
        {
            var swatch = colorSelectButtonTemplate.Object.Copy().Get<ColorSelectButton>()!;
            swatch.Initialize(hexColor);
            tabOverlay.AddItemToSection(section.sectionName, swatch.Object);
            swatch.Toggle.Group = swatch.Object.Parent?.Get<ToggleGroup>();
        }
    }

    /// <summary>Shows a character in the mirror, and creates the buttons that are missing for it.</summary>
    private IEnumerator<Wait> InitializeSectionForCharacter(Character templateCharacter)
    {
        var characterName = templateCharacter.GetName();
        if (!characterCustomizerMap.TryGetValue(characterName, out var preview))
            characterCustomizerMap[characterName] = preview = MakePreview(templateCharacter.Object);
        Reveal(preview.Object);
        foreach (var section in sectionData) yield return StartRoutine(FillOutfitSection(section, preview, characterName));
    }

    /// <summary>Creates the character in the mirror. It looks and moves like the original, but can't be picked up, fed or saved.</summary>
    private CharacterCustomizer MakePreview(SceneObject template)
    {
        var preview = ObjectPreview.Make(template, characterPlacement,
            keep: static part => part is Animator or SFXPlayer or Base or CharacterCustomizer or Reskinner or Recolorer);
        preview.Get<Base>()!.TurnOffZIndexAutoSort();
        var customizer = preview.Get<CharacterCustomizer>()!;
        preview.LocalScale = new Vector3(sizes.GetValueOrDefault(customizer.characterType, 100));
        return customizer;
    }

    /// <summary>Creates the missing buttons of a section, as many per frame as there is time for.</summary>
    private IEnumerator<Wait> FillOutfitSection(TabSectionData section, CharacterCustomizer customizer, string characterName)
    {
        if (section.type is CustomizationType.SkinColor or CustomizationType.HairColor) yield break;
        if (outfitSelectButtonTemplates.Find(entry => entry.characterType == customizer.characterType) is not { } templates)
        {
            Log.Error($"Character {characterName} has Character Type set to {customizer.characterType} "
                + "in its CharacterCustomizer component.Set this to an appropriate value.");
            yield break;
        }
        if (customizer.CharacterCustomizationData?.GetSkinsDB(section.type) is not { } clothes) yield break;
        if (!skinsDbToButtonsMap.TryGetValue(clothes, out var buttons)) skinsDbToButtonsMap[clothes] = buttons = [];
        foreach (var button in buttons) button.RegisterCharacter(characterName);
        var start = Time.Real;
        var skinsWithButton = buttons.Select(static button => button.OutfitSkin);
        foreach (var skin in clothes.Skins.Concat(clothes.DownloadedSkins).Except(skinsWithButton).ToList())
        {
            buttons.Add(MakeButton(section, skin, templates, characterName));
            if (Time.Real - start < MAX_TIME_TO_SPAWN_BUTTON) continue;
            yield return Wait.Frame;
            start = Time.Real;
        }
    }

    private OutfitSelectButton MakeButton(TabSectionData section, Skin skin, CharacterTypeToPrefabsData templates, string characterName)
    {
        var (template, isUnlocked) = section.type == CustomizationType.Hair ? (templates.hairButtonPrefab, true)
            : skin.IsSpecialUnlock ? (templates.specialOutfitButtonPrefab, IsSpecialOutfitUnlocked(skin.SkinName))
            : (templates.outfitButtonPrefab, TotalStars >= skin.StarsNeededToUnlock);
        var button = template.Object.Copy().Get<OutfitSelectButton>()!;
        button.Initialize(section.type, skin, isUnlocked, OnOutfitSelected);
        button.RegisterCharacter(characterName);
        tabOverlay.AddItemToSection(section.sectionName, button.Object);
        button.Toggle.Group = button.Object.Parent?.Get<ToggleGroup>();
        if (IsNewOutfitUnlocked(skin)) button.UpdateUnlockStatus(lastStarCountChecked);
        button.Object.Active = false;
        if (!skinToButtonsMap.TryGetValue(skin, out var buttonsOfSkin)) skinToButtonsMap[skin] = buttonsOfSkin = [];
        buttonsOfSkin.Add(button);
        return button;
    }

    private Queue<OutfitSelectButton> GetButtons(CharacterCustomizer customizer, CustomizationType type) =>
        new(customizer.CharacterCustomizationData?.GetSkinsDB(type) is { } clothes
            ? skinsDbToButtonsMap.GetValueOrDefault(clothes) ?? []
            : []);

    /// <summary>The button templates for characters of one size.</summary>
    public sealed class CharacterTypeToPrefabsData
    {
        [Setup] public CharacterCustomizer.CharacterType characterType { get; private set; }
        [Setup] public OutfitSelectButton outfitButtonPrefab { get; private set; } = null!;
        [Setup] public OutfitSelectButton specialOutfitButtonPrefab { get; private set; } = null!;
        [Setup] public OutfitSelectButton hairButtonPrefab { get; private set; } = null!;
    }
}
