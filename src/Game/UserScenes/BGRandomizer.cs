using Engine.Drawing;
using Engine.Objects;
using Engine.Storage;
using Game.App.Screens;
using Game.Characters;
using Game.Characters.Wardrobe;
using Game.GalleryClient;
using Game.Places;

namespace Game.UserScenes;

/// <summary>Offers three looks for a new scene: plain, indoors and outdoors. Each can be randomised.</summary>
public sealed class BGRandomizer : Component, IDialog
{
    private const string SCENE_CUSTOMISED_KEY_PREFIX = "CUSTOMISED:";
    private const string Blank = "Blank";
    private const string Colored = "Colored"; // the caption of the plain option while it has random colours
    private const string Indoor = "Indoor";
    private const string Outdoor = "Outdoor";

    [Setup] private List<DefaultCustomizationData> defaultCustomizationData = [];
    [Setup] private RandomiserSkinsDB indoorRandomiserSkinsDB = null!;
    [Setup] private RandomiserSkinsDB outdoorRandomiserSkinsDB = null!;
    [Setup] private ColorData wallpaperColors = null!;
    [Setup] private ColorData floorColors = null!;
    [Setup] private BGRandomiserButton blankRandomiserButton = null!;
    [Setup] private BGRandomiserButton indoorRandomiserButton = null!;
    [Setup] private BGRandomiserButton outdoorRandomiserButton = null!;
    [Setup] private Trellum.UI.Overlay bgRandomizerOverlay = null!;
    [Setup] private BGPicker bgPicker = null!;

    private readonly Dictionary<string, CurrentCustomizationData> currentCustomizationDataMap = [];
    private CurrentColorData? currentColorData;

    Trellum.UI.Overlay? IDialog.Panel => bgRandomizerOverlay;

    private static string sceneCustomizationKey => GetKey(DIYSceneCoordinator.CurrentDiySceneName);

    private IEnumerable<BGRandomiserButton> Options => [blankRandomiserButton, indoorRandomiserButton, outdoorRandomiserButton];

    protected override void OnCreated()
    {
        GameLogic.onLoadedEvent += ShowInNewScene;
        GameLogic.OnGameSaveRequestedEvent += SaveCurrentLook;
    }

    protected override void OnDestroyed()
    {
        GameLogic.onLoadedEvent -= ShowInNewScene;
        GameLogic.OnGameSaveRequestedEvent -= SaveCurrentLook;
    }

    /// <summary>Keeps the current look and closes the overlay, which isn't shown again in this scene.</summary>
    [Operation]
    public void SaveData()
    {
        SaveCurrentLook();
        Foreground.Leave(this);
        bgRandomizerOverlay.Dismiss();
    }

    /// <summary>Forgets that the overlay was shown in a scene, so that it appears again in a new scene of the same name.</summary>
    /// <param name="saveName">The name that the scene was saved under.</param>
    internal static void ClearShownFlag(string saveName) => Settings.Delete(GetKey(saveName));

    void IDialog.Close() => SaveData();

    private static string GetKey(string saveName) => SCENE_CUSTOMISED_KEY_PREFIX + saveName;

    /// <summary>Opens the overlay in a scene that is new. Scenes from the gallery already have their looks.</summary>
    private void ShowInNewScene()
    {
        GameLogic.onLoadedEvent -= ShowInNewScene;
        var scene = DIYSceneCoordinator.CurrentDiySceneName;
        if (scene == "" || Settings.GetFlag(sceneCustomizationKey) || UploadedObjectLibrary.IsDownloadedByName(scene, isScene: true))
            return;
        Foreground.Take(this);
        bgRandomizerOverlay.Show();
        blankRandomiserButton.Initialize(RandomizeColors, ResetColors, OnSelected, SelectCurrent);
        indoorRandomiserButton.Initialize(() => Randomize(Indoor, indoorRandomiserSkinsDB), () => Reset(Indoor), OnSelected, SelectCurrent);
        outdoorRandomiserButton.Initialize(
            () => Randomize(Outdoor, outdoorRandomiserSkinsDB), () => Reset(Outdoor), OnSelected, SelectCurrent);
        foreach (var option in Options) ShowPreview(option.section);
        indoorRandomiserButton.EnableRandomizerButtonVisualsOnly();
    }

    /// <summary>Keeps the current look if the overlay is open, for players who leave without closing it.</summary>
    private void SaveCurrentLook()
    {
        if (!bgRandomizerOverlay.IsOverlayActive) return;
        bgPicker.SaveCurrent();
        Settings.SetFlag(sceneCustomizationKey, true);
    }

    private void OnSelected()
    {
        foreach (var option in Options) option.ResetSelectedVisuals();
    }

    /// <summary>Applies the look of an option: the one randomised last, or else its default.</summary>
    private void SelectCurrent(string option)
    {
        var (wall, floor) = GetLook(option);
        ApplySkin(BGPicker.FLOOR_SECTION, floor);
        ApplySkin(BGPicker.WALL_SECTION, wall); // last, because the picker opens at the section that was set last
        if (option == Blank)
        {
            ApplyColor(BGPicker.FLOOR_SECTION, currentColorData?.floorColorInHex);
            ApplyColor(BGPicker.WALL_SECTION, currentColorData?.wallColorInHex);
        }
        ShowPreview(option);
    }

    private void RandomizeColors()
    {
        currentColorData = new(
            PickRandom(wallpaperColors.HexColors, BGPicker.defaultFirstColor),
            PickRandom(floorColors.HexColors, BGPicker.defaultFirstColor));
        SelectCurrent(Blank);
    }

    private void ResetColors()
    {
        currentColorData = null;
        SelectCurrent(Blank);
    }

    private void Randomize(string option, RandomiserSkinsDB candidates)
    {
        var (wall, floor) = GetLook(option);
        currentCustomizationDataMap[option] = new(PickRandom(candidates.WallSkins, wall), PickRandom(candidates.FloorSkins, floor));
        SelectCurrent(option);
    }

    private void Reset(string option)
    {
        currentCustomizationDataMap.Remove(option);
        SelectCurrent(option);
    }

    private CurrentCustomizationData GetLook(string option) =>
        currentCustomizationDataMap.GetValueOrDefault(option)
        ?? defaultCustomizationData.Where(data => data.sectionName == option)
            .Select(static data => new CurrentCustomizationData(data.wallSkin, data.floorSkin)).First();

    private void ApplySkin(string section, Skin skin)
    {
        bgPicker.ForceSetSectionName(section);
        bgPicker.OnSelected(skin);
    }

    private void ApplyColor(string section, string? hex)
    {
        var color = hex is null ? Color.White : Color.Parse(hex);
        bgPicker.OnColorSelectedFromRandomiser(color, color.ToHsv().Z, hex ?? BGPicker.defaultFirstColor, section);
    }

    private void ShowPreview(string option)
    {
        var (wall, floor) = GetLook(option);
        var colors = option == Blank ? currentColorData : null;
        var button = Options.First(button => button.section == option);
        button.SetImage(wall.Icon, ParseColor(colors?.wallColorInHex), floor.Icon, ParseColor(colors?.floorColorInHex));
        button.ChangeTextForColored(colors is null ? option : Colored);

        static Color ParseColor(string? hex) => hex is null ? Color.White : Color.Parse(hex);
    }

    private static T PickRandom<T>(IReadOnlyList<T> candidates, T fallback) =>
        candidates.Count > 0 ? candidates[GameRandom.Shared.Next(candidates.Count)] : fallback;

    /// <summary>The default look of an option.</summary>
    public sealed class DefaultCustomizationData
    {
        [Setup] public string sectionName { get; set; } = "";
        [Setup] public Skin wallSkin { get; set; } = null!;
        [Setup] public Skin floorSkin { get; set; } = null!;
    }

    /// <summary>The randomised look of an option.</summary>
    private sealed record CurrentCustomizationData(Skin wallSkin, Skin floorSkin);

    /// <summary>The colours that were randomised last.</summary>
    private sealed record CurrentColorData(string wallColorInHex, string floorColorInHex);
}
