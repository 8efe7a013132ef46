/*
 * Builds the dressing room's sections and supplies their outfit buttons. CreateSection prepares a
 * section and fills the colour palettes. Whenever the room opens, InitializeSectionForCharacter
 * runs FillOutfitSection for one section after another, which adds only the buttons still missing
 * from the shared maps. GetButtons then hands them to the code that reveals them, so filling must
 * finish first.
 */
using Engine;
using Engine.Dolls;
using Engine.Interface;
using Engine.Objects;
using static Game.Characters.Wardrobe.CharacterCustomizationData;

namespace Game.Characters.Wardrobe;

// The buttons for everything that characters can wear. They are created when they are first needed, and kept.
public sealed partial class CharacterCustomizationMenu
{
    private const double MAX_TIME_TO_SPAWN_BUTTON = 0.01;

    [Setup] private List<CharacterTypeToPrefabsData> outfitSelectButtonTemplates = [];

    // Characters with the same body share the buttons.
    private readonly Dictionary<SkinsDB, List<OutfitSelectButton>> skinsDbToButtonsMap = [];
    /// <summary>
    /// Lets UpdateOutfitUnlockStatus reach the buttons of a skin directly; a skin has one button
    /// for each collection that contains it.
    /// </summary>
    private readonly Dictionary<Skin, List<OutfitSelectButton>> skinToButtonsMap = [];
    private readonly List<OutfitSelectButton> ownOutfits = []; // locked for all others, but the present character has come in them

    private void CreateSection(TabSectionData section)
    {
        tabOverlay.Create(section);
        // The section can only be looked up once Create has run.
        if (tabOverlay.GetSection(section.sectionName) is OutfitTabSection outfits && section.type == CustomizationType.Top)
            outfitSection = outfits;
        if (section.type == CustomizationType.SkinColor) FillColorSection(section, skinColorData);
        if (section.type == CustomizationType.HairColor) FillColorSection(section, hairColorData);
    }

    private void FillColorSection(TabSectionData section, ColorData colors)
    {
        if (tabOverlay.GetSection(section.sectionName) is not ColorSelect palette) return;
        palette.SetCustomizationType(section.type);
        palette.Fill(colors, colorSelectButtonTemplate);
    }

    /// <summary>Creates the buttons that are missing for a character.</summary>
    private IEnumerator<Wait> InitializeSectionForCharacter(CharacterCustomizer preview, string characterName)
    {
        // Waits for each section to finish. If reopening the room stops this routine, finished
        // buttons stay in the maps and the next run creates only the rest.
        foreach (var section in sectionData) yield return StartRoutine(FillOutfitSection(section, preview, characterName));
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
        // Only buttons made earlier need this, as MakeButton registers the character on new ones.
        foreach (var button in buttons) button.RegisterCharacter(characterName);
        var start = Time.Real;
        var skinsWithButton = buttons.Select(static button => button.OutfitSkin);
        // Except also drops duplicates, so a skin in both lists gets one button. ToList fixes the
        // selection before the loop, which can last several frames.
        foreach (var skin in clothes.Skins.Concat(clothes.DownloadedSkins).Except(skinsWithButton).ToList())
        {
            buttons.Add(MakeButton(section, skin, templates, characterName));
            // Checked after a button is made, so even a slow one doesn't stop progress: each frame
            // creates at least one.
            if (Time.Real - start < MAX_TIME_TO_SPAWN_BUTTON) continue;
            yield return Wait.Frame;
            start = Time.Real;
        }
        // Otherwise, a character couldn't put its own clothes on again.
        foreach (var button in buttons.Where(button => !button.Toggle.Interactable && IsWornFromStart(button.OutfitSkin, customizer)))
        {
            button.Unlock();
            // HideCharacterAndButtons goes through this list and locks the button again unless its
            // unlock status has changed. Without the entry, it would stay open for other
            // characters sharing it.
            ownOutfits.Add(button);
        }
    }

    /// <summary>
    /// Compares as sets: pieces A, B match B, A, but not A alone. Without a Doll, the result is
    /// false.
    /// </summary>
    private static bool IsWornFromStart(Skin outfit, CharacterCustomizer wearer) =>
        wearer.Get<Doll>() is { } doll && outfit.Wear.ToHashSet().SetEquals(Rig.Current.Find(doll.Figure).OutfitWear);

    private OutfitSelectButton MakeButton(TabSectionData section, Skin skin, CharacterTypeToPrefabsData templates, string characterName)
    {
        // Hair is tested first, so it is unlocked even if the skin is marked special. Otherwise,
        // an outfit for 10 stars is locked at 9 and unlocked at 10.
        var (template, isUnlocked) = section.type == CustomizationType.Hair ? (templates.hairButtonPrefab, true)
            : skin.IsSpecialUnlock ? (templates.specialOutfitButtonPrefab, IsSpecialOutfitUnlocked(skin.SkinName))
            : (templates.outfitButtonPrefab, TotalStars >= skin.StarsNeededToUnlock);
        var button = template.Object.Copy().Get<OutfitSelectButton>()!;
        button.Initialize(section.type, skin, isUnlocked, OnOutfitSelected);
        button.RegisterCharacter(characterName);
        tabOverlay.AddItemToSection(section.sectionName, button.Object);
        // Read after the button joins its section, since the group comes from its parent there.
        button.Toggle.Group = button.Object.Parent?.Get<ToggleGroup>();
        // A skin unlocked before its button existed missed the update in UpdateOutfitUnlockStatus,
        // so it is made up for here.
        if (IsNewOutfitUnlocked(skin)) button.UpdateUnlockStatus(lastStarCountChecked);
        // Stays hidden until Reveal activates it.
        button.Object.Active = false;
        if (!skinToButtonsMap.TryGetValue(skin, out var buttonsOfSkin)) skinToButtonsMap[skin] = buttonsOfSkin = [];
        buttonsOfSkin.Add(button);
        return button;
    }

    /// <summary>
    /// Copies the list into a new queue, so that dequeuing while revealing leaves the shared
    /// buttons in place. The queue is empty if the character has no collection of this type.
    /// </summary>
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
