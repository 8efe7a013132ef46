using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Game.App.Navigation;
using Game.App.Screens;
using Game.Characters;
using Game.Characters.Wardrobe;
using Game.Places;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;
using Trellum.UI;

namespace Game.UserScenes;

/// <summary>Lets the player choose the wall and the floor of an own scene. Previewed looks aren't saved until they are chosen.</summary>
public sealed partial class BGPicker : Component, IDialog, IWallsAndFloor
{
    public const string WALL_SECTION = "Wall";
    public const string FLOOR_SECTION = "Floor";
    internal const string defaultFirstColor = "#fafaf6";

    [Setup] private List<SectionData> sectionData = [];
    [Setup] private Skin? defaultBG;
    [Setup] private Skin? defaultFloor;
    [Setup] private string defaultBGInHex = defaultFirstColor;
    [Setup] private string defaultFloorInHex = defaultFirstColor;
    [Setup] private Skin whiteSkin = null!;
    [Setup] private Skin floorWhiteSkin = null!;
    [Setup] private Skin? emptyFloorSkin;
    [Setup] private SceneObject? floorGameObject; // shown only if the scene has a floor
    [Setup] private SceneObject? bgSpriteMaskNoFloor; // extends the wall downwards if the scene has no floor
    [Setup] private SceneObject? skirting; // the board between wall and floor, hidden on outdoor floors
    [Setup] private Sprite? wallBehindSkirting;
    [Setup] private SceneObject? resetButton; // shown only while there is a preview to undo

    private readonly Dictionary<string, Section> sections = [];
    private string currentSection = WALL_SECTION;

    /// <summary>Whether looks are previewed first. Until the picker or the randomiser is used, they are chosen at once.</summary>
    private bool hasInitialized;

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

    protected override void OnCreated()
    {
        if (!PlaceName.Current.IsOwn)
        {
            Object.Active = false;
            return;
        }
        foreach (var data in sectionData) sections[data.sectionName] = new Section(data);
        BuildSections();
        ChooseWithoutPreview(WALL_SECTION, defaultBG, defaultBGInHex);
        ChooseWithoutPreview(FLOOR_SECTION, defaultFloor, defaultFloorInHex);
    }

    protected override void OnDestroyed()
    {
        StopListeningToColors();
        foreach (var section in sections.Values)
        {
            section.Data.skins.ResetData();
            section.Data.skins.onSkinAddedEvent -= AddDownloadedSkin;
        }
        photos.ForEach(static photo => photo.Destroy());
    }

    public static void AnnounceCreated(Skin skin, DiyObjectType type) => OnBGCreatedEvent.Raise(skin, type);

    /// <summary>Previews a look. If it can be painted, it gets the colour previewed last, or else the chosen one.</summary>
    public void OnSelected(Skin skin)
    {
        Select(skin);
        SetupBGPicker();
    }

    public void SetEmptyWallSkin() => Select(whiteSkin);

    public void SetEmptyFloorSkin() => Select(floorWhiteSkin);

    public void ForceSetSectionName(string sectionName)
    {
        hasInitialized = true;
        currentSection = sectionName;
    }

    /// <summary>Previews a colour. A look that can't be painted is replaced by the plain one.</summary>
    /// <param name="colorInHex">The colour's code in the palette, whatever brightness was set.</param>
    public void OnColorSelectedFromRandomiser(Color color, float sliderValue, string colorInHex, string sectionName)
    {
        if (!sections.TryGetValue(sectionName, out var section)) return;
        var plain = sectionName == WALL_SECTION ? whiteSkin : floorWhiteSkin;
        if (section.ActualSkin is not { CanRecolor: true }) Select(plain);
        Preview(section, new Look(plain.Name, color, colorInHex.ToLowerInvariant(), sliderValue));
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
            section.Previewed = null;
            Show(section);
        }
        SetupBGPicker();
        HasEditedBG = false;
    }

    public void SetSkin(Skin skin, string sectionName) => sections.GetValueOrDefault(sectionName)?.Data.reskinner.Skin(skin);

    public DiyBgSaveData Serialize()
    {
        var chosen = sections.Select(static section => (section.Key, Look: section.Value.Chosen)).ToList();
        return new DiyBgSaveData
        {
            bgReskinnerMap = chosen.Where(static each => each.Look.Skin != "")
                .ToDictionary(static each => each.Key, static each => each.Look.Skin),
            bgColorMap = chosen.Where(static each => each.Look.Color is not null)
                .ToDictionary(static each => each.Key, static each => each.Look.Color!.Value),
            bgColorInHexMap = chosen.Where(static each => each.Look.Hex is not null)
                .ToDictionary(static each => each.Key, static each => each.Look.Hex!),
            bgSliderValueMap = chosen.Where(static each => each.Look.SliderValue is not null)
                .ToDictionary(static each => each.Key, static each => each.Look.SliderValue!.Value),
            diyBgPositionMap = sections.ToDictionary(static section => section.Key, static section => section.Value.Data.bgObject.Position),
            diyBgScaleMap = sections.ToDictionary(static section => section.Key, static section => section.Value.Data.bgObject.LocalScale),
        };
    }

    /// <summary>Restores the saved looks. A look whose pack is missing stays chosen and is shown again once the pack is back.</summary>
    public void Deserialize(DiyBgSaveData? saveData)
    {
        if (saveData is null) return;
        foreach (var (name, section) in sections)
        {
            if (saveData.bgReskinnerMap?.GetValueOrDefault(name) is not { } skin) continue;
            var background = section.Data.bgObject;
            if (saveData.diyBgPositionMap?.TryGetValue(name, out var position) == true) background.Position = position;
            if (saveData.diyBgScaleMap?.TryGetValue(name, out var scale) == true) background.LocalScale = scale;
            section.Chosen = new Look(
                skin, saveData.bgColorMap?.TryGetValue(name, out var color) == true ? color : null,
                saveData.bgColorInHexMap?.GetValueOrDefault(name),
                saveData.bgSliderValueMap?.TryGetValue(name, out var value) == true ? value : null);
            section.Previewed = null;
            Show(section);
        }
    }

    private Section? FindSection(Skin skin) => sections.Values.FirstOrDefault(section => section.Data.skins.ContainsSkin(skin));

    private void Select(Skin skin)
    {
        if (FindSection(skin) is not { } section) return;
        CurrentActiveSkin = skin;
        Preview(section, (section.Previewed ?? new Look("")) with { Skin = skin.Name });
        OnSkinSelectedEvent.Raise();
    }

    private void ChooseWithoutPreview(string sectionName, Skin? skin, string hex)
    {
        if (skin is null || !sections.TryGetValue(sectionName, out var section)) return;
        section.Chosen = skin.CanRecolor ? new Look(skin.Name, Color.Parse(hex), hex.ToLowerInvariant()) : new Look(skin.Name);
        Show(section);
    }

    private void Preview(Section section, Look look)
    {
        section.Previewed = look;
        Show(section);
        HasEditedBG = true;
        if (!hasInitialized) section.ChoosePreviewed();
    }

    private void Show(Section section)
    {
        if (section.Data.skins.FetchSkin(section.Shown.Skin) is not { } skin) return;
        section.ActualSkin = skin;
        if (section.Data.sectionName == FLOOR_SECTION)
        {
            floorGameObject?.Active = skin != emptyFloorSkin;
            bgSpriteMaskNoFloor?.Active = skin == emptyFloorSkin;
            skirting?.Active = outdoorSkinsDB?.FloorSkins.Contains(skin) != true;
        }
        section.Data.reskinner.Skin(skin);
        if (section.Data.sectionName == WALL_SECTION) ContinueBehindSkirting(section.Data.bgObject);
        var color = skin.CanRecolor ? section.Shown.Color ?? Color.White : Color.White;
        section.Data.recolorer.Recolor(color);
        section.Data.dividerRecolorer?.Recolor(skin.CanRecolor ? color : skin.ThemeColor);
        section.Data.colorSection.ToggleColorSelect(!skin.CanRecolor); // a pattern can't be darker or brighter
        if (!skin.CanRecolor) section.Data.colorSection.Deselect();
        ShowSamples(section);
    }

    /// <summary>Continues the wall's pattern by one tile behind the skirting board. The floor hides the part below the board.</summary>
    private void ContinueBehindSkirting(SceneObject wall)
    {
        if (wallBehindSkirting is not { Picture: { } pattern, Size: { } size } strip) return;
        var height = pattern.Size.Y / Picture.UnitsPerWorldUnit;
        strip.Size = size with { Y = height };
        strip.Object.LocalPosition = wall.LocalPosition - new Vector3(0, height, 0);
    }

    /// <summary>Updates which sample is marked as chosen, and shows paintable looks in the section's colour.</summary>
    private static void ShowSamples(Section section)
    {
        foreach (var button in section.Buttons)
            button.Show(isChosen: button.skin == section.ActualSkin, section.Shown.Color ?? Color.White);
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

    /// <summary>A look with its colour.</summary>
    /// <param name="Skin">The look's name; empty if none has been chosen.</param>
    /// <param name="Hex">The colour's code in the palette, whatever brightness was set.</param>
    /// <param name="SliderValue">The brightness set by the player.</param>
    private sealed record Look(string Skin, Color? Color = null, string? Hex = null, float? SliderValue = null);

    private sealed class Section(SectionData data)
    {
        public SectionData Data { get; } = data;

        public List<BGPickerButton> Buttons { get; } = [];

        /// <summary>The number of samples that came with packs.</summary>
        public int PackSampleCount { get; set; }

        public Look Chosen { get; set; } = new("");

        public Look? Previewed { get; set; }

        /// <summary>The look that is visible. It stays the previous one while the pack of <see cref="Shown"/> is missing.</summary>
        public Skin? ActualSkin { get; set; }

        /// <summary>The previewed look, or else the chosen one. A preview without a colour is shown in the chosen colour.</summary>
        public Look Shown => Previewed switch
        {
            null => Chosen,
            { Color: null } => Chosen with { Skin = Previewed.Skin },
            _ => Previewed,
        };

        public void ChoosePreviewed() => Chosen = Shown;

        /// <summary>
        /// Resets the chosen colour to white, once a look is shown that can't be painted. The next paintable look is white too,
        /// unless a colour is being previewed.
        /// </summary>
        public void ResetChosenColor() => Chosen = Chosen with { Color = Color.White };
    }
}
