using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Navigation;
using Game.App.Screens;
using Game.Characters;
using Game.Characters.Wardrobe;
using Trellum.UI;

namespace Game.UserScenes;

// The sections of the picker, each with a sample of every look and a colour palette.
public sealed partial class BGPicker
{
    [Setup] private TabOverlay tabOverlay = null!;
    [Setup] private ColorSelectButton colorSelectButtonTemplate = null!;
    [Setup] private StaticObjectPlacer? staticObjectPlacer;
    [Setup] private RandomiserSkinsDB? outdoorSkinsDB;

    /// <summary>Whether the palette is being updated by code, so that its events don't count as the player's choice.</summary>
    private bool isSettingPalette;

    /// <summary>The samples of each section, in the order in which they are shown.</summary>
    public IReadOnlyDictionary<string, List<BGPickerButton>> sectionToButtonsMap =>
        sections.ToDictionary(static section => section.Key, static section => section.Value.Buttons);

    /// <summary>The colour palette of each section.</summary>
    public IReadOnlyDictionary<string, ColorSelect> colorSelectMap =>
        sections.ToDictionary(static section => section.Key, static section => section.Value.Data.colorSection);

    Trellum.UI.Overlay? IDialog.Panel => tabOverlay;

    /// <summary>Opens the picker at the section shown last. Looks are only previewed until <see cref="SaveCurrent"/> is called.</summary>
    [Operation]
    public void Show()
    {
        StartChoosing(currentSection);
        if (!tabOverlay.IsOverlayActive) tabOverlay.ShowSection(currentSection);
        Foreground.PlaceButtons.Add(this);
    }

    /// <summary>Starts choosing on another panel, which shows the section's samples and palette. Ends with <see cref="Close"/>.</summary>
    public void StartChoosing(string sectionName)
    {
        ForceSetSectionName(sectionName);
        HasEditedBG = false;
        StopListeningToColors();
        ColorSelect.OnColorSelectedEvent += OnColorSelected;
        ColorSelect.OnColorUpdatedEvent += OnColorSelected;
        SortSamples();
        SetupBGPicker();
    }

    /// <summary>Closes the picker without making the previewed looks the chosen ones.</summary>
    [Operation]
    public void Dismiss()
    {
        StopListeningToColors();
        Foreground.PlaceButtons.Remove(this);
        tabOverlay.Dismiss();
        staticObjectPlacer?.TogglePlaceButtonThroughBGPicker(true);
    }

    /// <summary>Makes the previewed looks the chosen ones and closes the picker.</summary>
    [Operation]
    public void Close()
    {
        Dismiss();
        SaveCurrent();
    }

    /// <summary>Opens a section, as its tab does.</summary>
    [Operation]
    public void SetCurrentSection(string sectionName)
    {
        if (sectionName != currentSection) tabOverlay.ShowSection(sectionName);
    }

    /// <summary>Returns the tab button of a section.</summary>
    public Button? GetOverlayButton(string sectionName) => tabOverlay.GetTabButton(sectionName)?.Get<Button>();

    public void ToggleButtons(bool shouldDisableButtons)
    {
        foreach (var button in AllButtons) button.ToggleButton(!shouldDisableButtons);
    }

    /// <summary>Enables the sample of a look and points an arrow at it. Returns null if there is no such sample.</summary>
    public BGPickerButton? EnableButton(string skinName)
    {
        if (AllButtons.FirstOrDefault(button => button.skin.Name == skinName) is not { } button) return null;
        button.ToggleButton(true);
        button.ToggleArrow(true);
        return button;
    }

    private IEnumerable<BGPickerButton> AllButtons => sections.Values.SelectMany(static section => section.Buttons);

    private void BuildSections()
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

    /// <summary>Adds a sample for a look from a pack, near the front. Own houses only offer looks that are meant for them.</summary>
    private void AddDownloadedSkin(Skin skin)
    {
        if (FindSection(skin) is not { } section || section.Buttons.Exists(button => button.skin.Name == skin.Name)) return;
        if (PlaceName.Current.IsOwnHouse && !section.Data.skins.SceneContainsSkin(PlaceName.Current.Scene, skin)) return;
        section.PackSampleCount++;
        AddButton(section, skin, section.PackSampleCount);
    }

    /// <summary>
    /// Sorts the wall samples: landscapes first outdoors, wallpapers first indoors. An outdoor floor is enough to count as outdoors,
    /// so that a player who previews a wallpaper there still finds the landscapes in front.
    /// </summary>
    private void SortSamples()
    {
        if (outdoorSkinsDB is not { } outdoors) return;
        var isOutdoors = sections.Values.Any(
            section => section.ActualSkin is { } skin && (outdoors.WallSkins.Contains(skin) || outdoors.FloorSkins.Contains(skin)));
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
        var colorButton = colorSelectButtonTemplate.Object.Copy(palette.Object).Get<ColorSelectButton>()!;
        colorButton.Initialize(hex);
        palette.AddItem(colorButton.Object);
        colorButton.Toggle.Group = palette.SectionItemsParent.Get<ToggleGroup>();
    }

    private void OnTabSectionChanged(string sectionName)
    {
        currentSection = sectionName;
        SetupBGPicker();
    }

    /// <summary>Shows only the palette of the open section, set to the section's colour.</summary>
    private void SetupBGPicker()
    {
        isSettingPalette = true;
        foreach (var (name, section) in sections)
        {
            var palette = section.Data.colorSection;
            palette.Object.Active = name == currentSection;
            if (name != currentSection) continue;
            if (section.ActualSkin is { CanRecolor: true })
                palette.Restore(section.Shown.Hex ?? defaultFirstColor, section.Shown.SliderValue ?? 0);
            else
            {
                palette.Deselect();
                section.ResetChosenColor();
                ShowSamples(section);
            }
        }
        isSettingPalette = false;
    }

    private void OnColorSelected(CharacterCustomizationData.CustomizationType type, Color color, float sliderValue, string colorInHex)
    {
        // The palettes for characters raise the same events.
        if (type == CharacterCustomizationData.CustomizationType.None && !isSettingPalette)
            OnColorSelectedFromRandomiser(color, sliderValue, colorInHex, currentSection);
    }

    private void StopListeningToColors()
    {
        ColorSelect.OnColorSelectedEvent -= OnColorSelected;
        ColorSelect.OnColorUpdatedEvent -= OnColorSelected;
    }
}
