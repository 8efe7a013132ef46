/*
 * Decides once, at the start, which large tile is featured, which small tiles stay and which
 * layout fits the screen; opening the area then only fills the featured tile. The tiles are told
 * apart by their BundleID, compared with Packaging.Identifier. The flag
 * shouldEnablePrimaryFeatureOverlay and the three shape flags carry these decisions to the later
 * methods. A chosen link goes through the age check, after which GrownUpArea opens it and calls
 * LogChoice.
 */
using System.Numerics;
using Analytics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.App.Services;

namespace Game.Map.GrownUps;

/// <summary>
/// Shows other games from the same developer: one on a large tile, the others on small ones. This game itself is left out.
/// </summary>
public sealed class MoreGamesOverlay : GrownUpArea
{
    /// <summary>
    /// Screens below this ratio use the short layout, and those above the next threshold the long
    /// one. The first must stay the smaller of the two, or one screen could count as both long and
    /// short.
    /// </summary>
    [Setup] private float aspectRatioThreshold = 1.65f;
    [Setup] private float aspectRatio169Threshold = 1.78f;
    [Setup] private Vector2 cellSizeLong;
    [Setup] private Vector2 cellSizeShort;
    [Setup] private Vector2 cellSize169;
    [Setup] private MoreGamesFeatureOverlay? primaryFeatureOverlay;
    [Setup] private MoreGamesFeatureOverlay? secondaryFeatureOverlay;
    [Setup] private SceneObject? primaryLongAspectRatio;
    [Setup] private SceneObject? primaryShortAspectRatio;
    [Setup] private SceneObject? primaryAspectRatio169;
    [Setup] private SceneObject? secondaryLongAspectRatio;
    [Setup] private SceneObject? secondaryShortAspectRatio;
    [Setup] private SceneObject? secondaryAspectRatio169;
    [Setup] private SceneObject? moreButtonsParent;
    [Setup] private Grid? grid;

    private MoreGamesHelper? moreGamesHelper;
    private string currentGameName = "";
    /// <summary>
    /// Stays true unless both large tiles are set up and the primary one shows this very game.
    /// </summary>
    private bool shouldEnablePrimaryFeatureOverlay = true;
    private bool isLongAspectRatio;
    private bool isShortAspectRatio;
    private bool is169AspectRatio;

    protected override Button? EntranceButton => moreGamesHelper?.GetMoreGamesButton;

    protected override AgeVerifier? AgeVerifier => moreGamesHelper?.GetAgeVerifier;

    private MoreGamesFeatureOverlay? FeaturedOverlay => shouldEnablePrimaryFeatureOverlay ? primaryFeatureOverlay : secondaryFeatureOverlay;

    protected override void OnStarted()
    {
        // The order matters. The helper comes first because the button, its image and the age
        // check are reached through it. CheckForBundleIDs chooses the featured tile before the
        // next two methods use that choice. The base class comes last and subscribes to the button
        // and the age check.
        moreGamesHelper = FindAbove<MoreGamesHelper>();
        grid ??= Object.FindBelow<Grid>(inactiveToo: true);
        CheckForBundleIDs();
        SetFeatureOverlay();
        SetMoreGamesButtonImage();
        base.OnStarted();
    }

    public void ShowMoreGamesOverlay()
    {
        if (Overlay is not { } overlay) return;
        overlay.Show();
        // Runs at each opening, so the changing backgrounds begin again with the first picture.
        InitilaizeFeatureOverlay();
        AnalyticsLogger.LogEvent(AnalyticsKeys.MORE_GAMES_OPENED);
    }

    /// <summary>Called when a game is chosen. Asks for a grown-up.</summary>
    [Operation]
    public void OnButtonPress(Hyperlink hyperlink)
    {
        // The area makes way for the age check. The link is only remembered here, and is opened by
        // the base class once the check succeeds.
        Overlay?.Dismiss();
        AgeVerifier?.Get<Trellum.UI.Overlay>()?.Show();
        currentHyperlink = hyperlink;
        if (hyperlink.Get<BundleID>() is { } game) OnButtonPress(game);
    }

    public void OnButtonPress(BundleID game) => currentGameName = game.GetGameName();

    protected override void Show() => ShowMoreGamesOverlay();

    protected override void LogChoice() =>
        AnalyticsLogger.LogEvent(
            AnalyticsKeys.MORE_GAMES_LINK_PRESSED,
            new AnalyticsLogger.Parameter(AnalyticsKeys.MORE_GAMES_LINK_PRESSED_NAME, currentGameName));

    protected override void SetMenuVisible(bool isVisible)
    {
        // The helper may be gone by the time the menu is switched. The entrance to the videos is
        // hidden together with this area's own, so neither can be pressed while the area is open.
        if (moreGamesHelper.Alive() is not { } helper) return;
        helper.GetLogoCanvas?.Enabled = isVisible;
        helper.GetVideosSectionHelper?.GetVideosSectionButton?.Object.Active = isVisible;
        EntranceButton?.Object.Active = isVisible;
    }

    /// <summary>Hides the tiles of this game, and the small tile of the featured game.</summary>
    private void CheckForBundleIDs()
    {
        if (primaryFeatureOverlay is not null && secondaryFeatureOverlay is not null)
        {
            // The primary tile is featured unless it advertises the running game; then the
            // secondary one takes its place. Exactly one of the two is active afterwards.
            shouldEnablePrimaryFeatureOverlay = GetBundleID(primaryFeatureOverlay) != Packaging.Identifier;
            primaryFeatureOverlay.Object.Active = shouldEnablePrimaryFeatureOverlay;
            secondaryFeatureOverlay.Object.Active = !shouldEnablePrimaryFeatureOverlay;
        }
        // Read after the choice above. It is null if there is no featured tile or it has no
        // BundleID, and then no small tile is hidden on its account.
        var featuredId = GetBundleID(FeaturedOverlay);
        foreach (var game in moreButtonsParent?.AllBelow<BundleID>(inactiveToo: true) ?? [])
        {
            // Tiles without an identifier, and those already inactive, are left as they are. A
            // tile switched off beforehand is therefore not brought back.
            if (game.GetBundleID() is not { Length: > 0 } id || !game.Object.Active) continue;
            game.Object.Active = id != Packaging.Identifier && id != featuredId;
            if (game.Object.Active) game.Get<MoreGamesButton>()?.Initialize();
        }
    }

    /// <summary>Chooses the layout for the screen's aspect ratio.</summary>
    private void SetFeatureOverlay()
    {
        // With the preset thresholds, a ratio of 2.0 is long, 1.5 is short, and 16:9, about 1.778,
        // falls between 1.65 and 1.78 and gets the usual layout.
        var ratio = Screen.Aspect;
        isLongAspectRatio = ratio > aspectRatio169Threshold;
        isShortAspectRatio = ratio < aspectRatioThreshold;
        is169AspectRatio = ratio > aspectRatioThreshold && ratio < aspectRatio169Threshold;
        var primary = (Long: primaryLongAspectRatio, Short: primaryShortAspectRatio, Usual: primaryAspectRatio169);
        var secondary = (Long: secondaryLongAspectRatio, Short: secondaryShortAspectRatio, Usual: secondaryAspectRatio169);
        // Only the featured tile's layouts are switched on or off; those of the other tile are not
        // touched.
        var used = shouldEnablePrimaryFeatureOverlay ? primary : secondary;
        used.Long?.Active = isLongAspectRatio;
        used.Short?.Active = isShortAspectRatio;
        used.Usual?.Active = is169AspectRatio;
        if (isLongAspectRatio) Resize(cellSizeLong, primary.Long, secondary.Long);
        else if (isShortAspectRatio) Resize(cellSizeShort, primary.Short, secondary.Short);
        else if (is169AspectRatio) Resize(cellSize169, primary.Usual, secondary.Usual);
    }

    private void Resize(Vector2 cell, SceneObject? primaryArea, SceneObject? secondaryArea)
    {
        // The cells of the small tiles and both large tiles are sized for the same screen shape,
        // whichever large tile is featured.
        grid?.Cell = cell;
        Fit(primaryFeatureOverlay, primaryArea);
        Fit(secondaryFeatureOverlay, secondaryArea);
    }

    private void InitilaizeFeatureOverlay() => FeaturedOverlay?.Initialize(isLongAspectRatio, isShortAspectRatio, is169AspectRatio);

    private void SetMoreGamesButtonImage()
    {
        // The menu's button wears the icon of the featured game. Without an image or an icon it
        // keeps its picture.
        if (moreGamesHelper?.GetMoreGamesButtonImage is { } image && FeaturedOverlay?.Icon is { } icon) image.Picture = icon;
    }

    private static string? GetBundleID(MoreGamesFeatureOverlay? panel) => panel?.Get<BundleID>()?.GetBundleID();

    private static void Fit(MoreGamesFeatureOverlay? panel, SceneObject? area)
    {
        // Copies the size of the layout's area to the whole tile, and does nothing if either is
        // not set up.
        if (panel is not null && area is not null) Frame.Of(panel.Object).Size = Frame.Of(area).Size;
    }
}
