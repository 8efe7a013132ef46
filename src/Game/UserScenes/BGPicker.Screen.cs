using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Navigation;
using Game.App.Screens;
using Game.Characters;
using Game.Characters.Wardrobe;
using Trellum.UI;

namespace Game.UserScenes;

// Its pages: a sample of each look, and a palette.
public sealed partial class BGPicker
{
    [Setup] private TabOverlay tabOverlay = null!;
    [Setup] private ColorSelectButton colorSelectButtonTemplate = null!;
    [Setup] private StaticObjectPlacer? staticObjectPlacer;
    [Setup] private RandomiserSkinsDB? outdoorSkinsDB;

    /// <summary>The palette is being set to what is shown: nobody has touched it.</summary>
    private bool isSettingPalette;

    /// <summary>The samples of a section, in the order in which they are shown.</summary>
    public IReadOnlyDictionary<string, List<BGPickerButton>> sectionToButtonsMap => sections.ToDictionary(static section => section.Key, static section => section.Value.Buttons);

    /// <summary>The palette of a section.</summary>
    public IReadOnlyDictionary<string, ColorSelect> colorSelectMap => sections.ToDictionary(static section => section.Key, static section => section.Value.Data.colorSection);

    Trellum.UI.Overlay? IDialog.Panel => tabOverlay;

    /// <summary>Opens it where it was left. What is chosen now is only tried on, until <see cref="SaveCurrent"/>.</summary>
    [Operation]
    public void Show()
    {
        LetChoose(currentSection);
        if (!tabOverlay.IsOverlayActive) tabOverlay.ShowSection(currentSection);
        Foreground.PlaceButtons.Add(this);
    }

    /// <summary>The same on a panel of somebody else, who shows the samples and paints of a section. It ends with <see cref="Close"/> as well.</summary>
    public void LetChoose(string sectionName)
    {
        ForceSetSectionName(sectionName);
        HasEditedBG = false;
        StopListeningToColors();
        ColorSelect.OnColorSelectedEvent += OnColorSelected;
        ColorSelect.OnColorUpdatedEvent += OnColorSelected;
        SortSamples();
        SetupBGPicker();
    }

    /// <summary>Closes it. Nothing is chosen by that.</summary>
    [Operation]
    public void Dismiss()
    {
        StopListeningToColors();
        Foreground.PlaceButtons.Remove(this);
        tabOverlay.Dismiss();
        staticObjectPlacer?.TogglePlaceButtonThroughBGPicker(true);
    }

    /// <summary>Chooses what is tried on, and closes.</summary>
    [Operation]
    public void Close()
    {
        Dismiss();
        SaveCurrent();
    }

    /// <summary>Turns to a page, as the player does with its tab.</summary>
    [Operation]
    public void SetCurrentSection(string sectionName)
    {
        if (sectionName != currentSection) tabOverlay.ShowSection(sectionName);
    }

    /// <summary>The button that brings a section to the front.</summary>
    public Button? GetOverlayButton(string sectionName) => tabOverlay.GetTabButton(sectionName)?.Get<Button>();

    public void ToggleButtons(bool shouldDisableButtons)
    {
        foreach (var button in AllButtons) button.ToggleButton(!shouldDisableButtons);
    }

    /// <summary>Points at one look, and lets it be chosen.</summary>
    public BGPickerButton? EnableButton(string skinName)
    {
        if (AllButtons.FirstOrDefault(button => button.skin.Name == skinName) is not { } button) return null;
        button.ToggleButton(true);
        button.ToggleArrow(true);
        return button;
    }

    private IEnumerable<BGPickerButton> AllButtons => sections.Values.SelectMany(static section => section.Buttons);

    private void BuildPages()
    {
        foreach (var section in sections.Values)
        {
            var data = section.Data;
            data.skins.Initialize();
            tabOverlay.Create(data);
            foreach (var skin in data.skins.Skins) AddButton(section, skin, section.Buttons.Count);
            AddPhotos(section);
            foreach (var skin in data.skins.DownloadedSkins) AddDownloadedSkin(skin);
            data.skins.onSkinAddedEvent += AddDownloadedSkin;
        }
        SetupColorSections();
        tabOverlay.OnSectionChangedEvent += OnTabSectionChanged;
    }

    private void AddButton(Section section, Skin skin, int position)
    {
        var button = section.Data.buttonPrefab.Object.Copy(tabOverlay.SectionParent).Get<BGPickerButton>()!;
        tabOverlay.AddItemToSection(section.Data.sectionName, button.Object);
        button.Object.SiblingIndex = position;
        button.Initialize(skin, OnSelected);
        section.Buttons.Insert(position, button);
    }

    /// <summary>Looks that came with a pack, beside the one to paint. A house shows only those of its own.</summary>
    private void AddDownloadedSkin(Skin skin)
    {
        if (SectionOf(skin) is not { } section || section.Buttons.Exists(button => button.skin.Name == skin.Name)) return;
        if (!PlaceName.Here.IsOwnHouse || section.Data.skins.SceneContainsSkin(PlaceName.Here.Scene, skin)) AddButton(section, skin, ++section.Arrived);
    }

    /// <summary>Outdoors the skies come first. Whoever has tried a wallpaper there still stands on grass, and finds her way back.</summary>
    private void SortSamples()
    {
        if (outdoorSkinsDB is not { } outdoors) return;
        var isOutdoors = sections.Values.Any(section => section.ActualSkin is { } skin && (outdoors.WallSkins.Contains(skin) || outdoors.FloorSkins.Contains(skin)));
        var samples = sections[WALL_SECTION].Buttons;
        var sorted = samples.OrderBy(sample => outdoors.WallSkins.Contains(sample.skin) != isOutdoors).ToList();
        if (sorted.SequenceEqual(samples)) return;
        samples.Clear();
        samples.AddRange(sorted);
        for (var i = 0; i < sorted.Count; i++) sorted[i].Object.SiblingIndex = i;
    }

    private void SetupColorSections()
    {
        foreach (var section in sections.Values)
            foreach (var hex in section.Data.colorData.HexColors) AddColor(section.Data.colorSection, hex.ToLowerInvariant());
    }

    private void AddColor(ColorSelect palette, string hex)
    {
        var blob = colorSelectButtonTemplate.Object.Copy(palette.Object).Get<ColorSelectButton>()!;
        blob.Initialize(hex);
        palette.AddItem(blob.Object);
        blob.Toggle.Group = palette.SectionItemsParent.Get<ToggleGroup>();
    }

    private void OnTabSectionChanged(string sectionName)
    {
        currentSection = sectionName;
        SetupBGPicker();
    }

    /// <summary>Shows the palette of the section in front, set to its colour.</summary>
    private void SetupBGPicker()
    {
        isSettingPalette = true;
        foreach (var (name, section) in sections)
        {
            var palette = section.Data.colorSection;
            palette.Object.Active = name == currentSection;
            if (name != currentSection) continue;
            if (section.ActualSkin is { CanRecolor: true }) palette.Restore(section.Shown.Hex ?? defaultFirstColor, section.Shown.SliderValue ?? 0);
            else
            {
                palette.Deselect();
                section.WhitenChosen();
                ShowSamples(section);
            }
        }
        isSettingPalette = false;
    }

    private void OnColorSelected(CharacterCustomizationData.CustomizationType type, Color color, float sliderValue, string colorInHex)
    {
        // People are dyed with the same kind of palette.
        if (type == CharacterCustomizationData.CustomizationType.None && !isSettingPalette) OnColorSelectedFromRandomiser(color, sliderValue, colorInHex, currentSection);
    }

    private void StopListeningToColors()
    {
        ColorSelect.OnColorSelectedEvent -= OnColorSelected;
        ColorSelect.OnColorUpdatedEvent -= OnColorSelected;
    }
}
