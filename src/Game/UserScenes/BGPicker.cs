using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Game.App.Navigation;
using Game.App.Screens;
using Game.Characters;
using Game.Characters.Wardrobe;
using Game.Diy.Imaging;
using Game.Places;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;
using Trellum.UI;

namespace Game.UserScenes;

/// <summary>Lets the player choose the wall and the floor of an own scene. Previewed looks aren't saved until they are chosen.</summary>
public sealed class BGPicker : Component, IDialog, IWallsAndFloor
{
    public const string WALL_SECTION = "Wall";
    public const string FLOOR_SECTION = "Floor";
    internal const string defaultFirstColor = "#fafaf6";

    [Setup] private TabOverlay tabOverlay = null!;
    [Setup] private List<SectionData> sectionData = [];
    [Setup] private ColorSelectButton colorSelectButtonTemplate = null!;
    [Setup] private StaticObjectPlacer? staticObjectPlacer;
    [Setup] private SceneObject? resetButton; // shown only while there is a preview to undo

    [Setup] private Skin? defaultBG;
    [Setup] private Skin? defaultFloor;
    [Setup] private string defaultBGInHex = defaultFirstColor;
    [Setup] private string defaultFloorInHex = defaultFirstColor;
    [Setup] private Skin whiteSkin = null!;
    [Setup] private Skin floorWhiteSkin = null!;
    [Setup] private Skin? emptyFloorSkin;
    [Setup] private RandomiserSkinsDB? outdoorSkinsDB;

    [Setup] private SceneObject? floorGameObject; // shown only if the scene has a floor
    [Setup] private SceneObject? bgSpriteMaskNoFloor; // extends the wall downwards if the scene has no floor
    [Setup] private SceneObject? skirting; // the board between wall and floor, hidden on outdoor floors
    [Setup] private Sprite? wallBehindSkirting;

    [Setup] private PhotoTaker? photoTaker;
    [Setup] private BGSpriteMasker? spriteMasker;
    [Setup] private DiyDefaultNames? diyDefaultNames;
    [Setup] private EnterNamePanel? enterNamePanel;

    private readonly Dictionary<string, WallOrFloor> sections = [];
    private readonly PhotoSkins photos = new();
    private string currentSection = WALL_SECTION;

    /// <summary>Whether looks are previewed first. Until the picker or the randomiser is used, they are chosen at once.</summary>
    private bool hasInitialized;

    /// <summary>Whether the palette is being updated by code, so that its events don't count as the player's choice.</summary>
    private bool isSettingPalette;

    /// <summary>Raised when a look is previewed.</summary>
    public static event Action? OnSkinSelectedEvent;

    /// <summary>Raised when the player has made a wall or floor from a photo.</summary>
    public static event Action<Skin, DiyObjectType>? OnBGCreatedEvent;

    /// <summary>The look that was previewed last.</summary>
    public Skin? CurrentActiveSkin { get; private set; }

    /// <summary>Whether a previewed look hasn't been chosen yet.</summary>
    public bool HasEditedBG
    {
        get;
        private set
        {
            field = value;
            resetButton?.Active = value;
        }
    }

    /// <summary>The samples of each section, in the order in which they are shown.</summary>
    public IReadOnlyDictionary<string, IReadOnlyList<BGPickerButton>> sectionToButtonsMap =>
        sections.ToDictionary(static section => section.Key, static section => section.Value.Samples.Buttons);

    /// <summary>The colour palette of each section.</summary>
    public IReadOnlyDictionary<string, ColorSelect> colorSelectMap =>
        sections.ToDictionary(static section => section.Key, static section => section.Value.Data.colorSection);

    Trellum.UI.Overlay? IDialog.Panel => tabOverlay;

    private IEnumerable<BGPickerButton> AllButtons => sections.Values.SelectMany(static section => section.Samples.Buttons);

    protected override void OnCreated()
    {
        if (!PlaceName.Current.IsOwn)
        {
            Object.Active = false;
            return;
        }
        foreach (var data in sectionData)
            sections[data.sectionName] = new WallOrFloor(data, new SampleList(data, tabOverlay, OnSelected));
        BuildSections();
        ChooseWithoutPreview(WALL_SECTION, defaultBG, defaultBGInHex);
        ChooseWithoutPreview(FLOOR_SECTION, defaultFloor, defaultFloorInHex);
        GameLogic.OnGameSaveRequestedEvent += SaveCurrent; // the player may leave or end the game before closing the picker
        Host.Quitting += StopAllRoutines; // saves a photo that is being named
    }

    protected override void OnDestroyed()
    {
        GameLogic.OnGameSaveRequestedEvent -= SaveCurrent;
        Host.Quitting -= StopAllRoutines;
        StopListeningToColors();
        foreach (var section in sections.Values)
        {
            section.Data.skins.ResetData();
            section.Data.skins.onSkinAddedEvent -= AddDownloadedSkin;
        }
        photos.Destroy();
    }

    public static void AnnounceCreated(Skin skin, DiyObjectType type) => OnBGCreatedEvent.Raise(skin, type);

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
        SortWallSamples();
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

    /// <summary>Makes the previewed looks the chosen ones.</summary>
    [Operation]
    public void SaveCurrent()
    {
        if (HasEditedBG) DIYSceneCoordinator.MarkAsChanged();
        foreach (var section in sections.Values) section.ChoosePreviewed();
        HasEditedBG = false;
    }

    /// <summary>Discards all previews and shows the chosen looks again.</summary>
    [Operation]
    public void ResetToPrevious()
    {
        if (!HasEditedBG) return;
        foreach (var section in sections.Values)
        {
            section.DiscardPreview();
            Show(section);
        }
        SetupBGPicker();
        HasEditedBG = false;
    }

    /// <summary>Previews a look. If it can be painted, it gets the colour previewed last, or else the chosen one.</summary>
    public void OnSelected(Skin skin)
    {
        Select(skin);
        SetupBGPicker();
    }

    public void SetEmptyWallSkin() => Select(whiteSkin);

    public void SetEmptyFloorSkin() => Select(floorWhiteSkin);

    /// <summary>Previews a colour. A look that can't be painted is replaced by the plain one.</summary>
    /// <param name="colorInHex">The colour's code in the palette, whatever brightness was set.</param>
    public void OnColorSelectedFromRandomiser(Color color, float sliderValue, string colorInHex, string sectionName)
    {
        if (!sections.TryGetValue(sectionName, out var section)) return;
        var plain = sectionName == WALL_SECTION ? whiteSkin : floorWhiteSkin;
        if (section.VisibleSkin is not { CanRecolor: true }) Select(plain);
        section.Preview(plain, color, sliderValue, colorInHex);
        ShowPreview(section);
    }

    public void ForceSetSectionName(string sectionName)
    {
        hasInitialized = true;
        currentSection = sectionName;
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

    public void SetSkin(Skin skin, string sectionName) => sections.GetValueOrDefault(sectionName)?.Data.reskinner.Skin(skin);

    public DiyBgSaveData Serialize()
    {
        var saveData = new DiyBgSaveData
        {
            bgReskinnerMap = [], diyBgPositionMap = [], diyBgScaleMap = [], bgColorMap = [], bgColorInHexMap = [], bgSliderValueMap = [],
        };
        foreach (var section in sections.Values) section.Save(saveData);
        return saveData;
    }

    /// <summary>Restores the saved looks. A look whose pack is missing stays chosen and is shown again once the pack is back.</summary>
    public void Deserialize(DiyBgSaveData? saveData)
    {
        if (saveData is null) return;
        foreach (var section in sections.Values)
            if (section.Restore(saveData)) Show(section);
    }

    /// <summary>Takes a photo for the wall or the floor, whichever section is open, and previews it.</summary>
    [Operation]
    public void TakePicture()
    {
        if (photoTaker is not null && spriteMasker is not null && sections[currentSection] is { Data.serializer: { } serializer } section)
            StartRoutine(AddPhoto(photoTaker, spriteMasker, section, serializer));
    }

    private IEnumerator<Wait> AddPhoto(PhotoTaker taker, BGSpriteMasker masker, WallOrFloor section, DIYSerializer serializer)
    {
        var request = new PhotoRequest(masker) { Title = section.Data.sectionName };
        var hasPreview = HasEditedBG;
        Dismiss();
        yield return taker.Take(request);
        Show();
        HasEditedBG = hasPreview;
        if (request.Photo is not { } photo) yield break;
        var name = diyDefaultNames!.GetDefaultNameFor(serializer.imageType, photos.Names);
        enterNamePanel?.Show(entered => name = entered, AllButtons.Select(static button => button.skin.Name), name);
        // The photo is saved even if the player closes the name panel or leaves the scene.
        try { yield return Wait.While(() => enterNamePanel is { IsOverlayActive: true }); }
        finally
        {
            var enteredName = name;
            name = UniqueNames.MakeForLook(enteredName);
            serializer.SaveImage(photo, name);
            serializer.SetObjectDisplayName(name, enteredName);
        }
        var skin = photos.Add(section.Data, photo, name);
        section.Samples.AddPhoto(skin);
        OnSelected(skin);
        AnnounceCreated(skin, serializer.imageType);
    }

    private void BuildSections()
    {
        foreach (var section in sections.Values)
        {
            var data = section.Data;
            data.skins.Initialize();
            tabOverlay.Create(data);
            foreach (var skin in data.skins.Skins) section.Samples.Add(skin);
            foreach (var skin in photos.AddSaved(data)) section.Samples.AddPhoto(skin);
            foreach (var skin in data.skins.DownloadedSkins) AddDownloadedSkin(skin);
            data.skins.onSkinAddedEvent += AddDownloadedSkin;
        }
        SetupColorSections();
        tabOverlay.OnSectionChangedEvent += OnTabSectionChanged;
    }

    private void AddDownloadedSkin(Skin skin) => FindSection(skin)?.Samples.AddFromPack(skin);

    private void SetupColorSections()
    {
        foreach (var data in sectionData)
            foreach (var hex in data.colorData.HexColors) AddColor(data.colorSection, hex.ToLowerInvariant());
    }

    private void AddColor(ColorSelect palette, string hex)
    {
        var colorButton = colorSelectButtonTemplate.Object.Copy(palette.Object).Get<ColorSelectButton>()!;
        colorButton.Initialize(hex);
        palette.AddItem(colorButton.Object);
        colorButton.Toggle.Group = palette.SectionItemsParent.Get<ToggleGroup>();
    }

    private WallOrFloor? FindSection(Skin skin) => sections.Values.FirstOrDefault(section => section.Data.skins.ContainsSkin(skin));

    private void ChooseWithoutPreview(string sectionName, Skin? skin, string hex)
    {
        if (skin is null || !sections.TryGetValue(sectionName, out var section)) return;
        section.Choose(skin, hex);
        Show(section);
    }

    private void Select(Skin skin)
    {
        if (FindSection(skin) is not { } section) return;
        CurrentActiveSkin = skin;
        section.Preview(skin);
        ShowPreview(section);
        OnSkinSelectedEvent.Raise();
    }

    private void ShowPreview(WallOrFloor section)
    {
        Show(section);
        HasEditedBG = true;
        if (!hasInitialized) section.ChoosePreviewed();
    }

    private void Show(WallOrFloor section)
    {
        if (section.FindSkin() is not { } skin) return;
        if (section.Data.sectionName == FLOOR_SECTION)
        {
            floorGameObject?.Active = skin != emptyFloorSkin;
            bgSpriteMaskNoFloor?.Active = skin == emptyFloorSkin;
            skirting?.Active = outdoorSkinsDB?.FloorSkins.Contains(skin) != true;
        }
        section.Show(skin);
        if (section.Data.sectionName == WALL_SECTION) ContinueBehindSkirting(section.Data.bgObject);
    }

    /// <summary>Continues the wall's pattern by one tile behind the skirting board. The floor hides the part below the board.</summary>
    private void ContinueBehindSkirting(SceneObject wall)
    {
        if (wallBehindSkirting is not { Picture: { } pattern, Size: { } size } strip) return;
        var height = pattern.Size.Y / Picture.UnitsPerWorldUnit;
        strip.Size = size with { Y = height };
        strip.Object.LocalPosition = wall.LocalPosition - new Vector3(0, height, 0);
    }

    /// <summary>
    /// Sorts the wall samples: landscapes first outdoors, wallpapers first indoors. An outdoor floor is enough to count as outdoors,
    /// so that a player who previews a wallpaper there still finds the landscapes in front.
    /// </summary>
    private void SortWallSamples()
    {
        if (outdoorSkinsDB is not { } outdoors) return;
        var isOutdoors = sections.Values.Any(
            section => section.VisibleSkin is { } skin && (outdoors.WallSkins.Contains(skin) || outdoors.FloorSkins.Contains(skin)));
        sections[WALL_SECTION].Samples.MoveToFront(skin => outdoors.WallSkins.Contains(skin) == isOutdoors);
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
            if (name == currentSection) section.ShowPalette();
            else section.Data.colorSection.Object.Active = false;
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

    /// <summary>The set-up of the wall or the floor: the looks on offer and the objects that show them.</summary>
    public sealed class SectionData : TabOverlay.TabSectionData
    {
        [Setup] public SkinsDB skins { get; set; } = null!;
        [Setup] public BGPickerButton buttonPrefab { get; set; } = null!;
        [Setup] public Reskinner reskinner { get; set; } = null!;
        [Setup] public Behaviours.Looks.Recolorer recolorer { get; set; } = null!;

        /// <summary>Colours the strip between wall and floor, if that isn't part of the look.</summary>
        [Setup] public Behaviours.Looks.Recolorer? dividerRecolorer { get; set; }

        /// <summary>The wall or floor itself. Its position and scale are saved.</summary>
        [Setup] public SceneObject bgObject { get; set; } = null!;

        [Setup] public ColorSelect colorSection { get; set; } = null!;
        [Setup] public ColorData colorData { get; set; } = null!;

        /// <summary>Saves the photos for this section; null if it can't have any.</summary>
        [Setup] public DIYSerializer? serializer { get; set; }

        /// <summary>The name of the picture that a photo replaces; <see cref="photoHeight"/> is the photo's height in the scene.</summary>
        [Setup] public string spriteName { get; set; } = "";
        [Setup] public float photoHeight { get; set; } = 1;
    }
}
