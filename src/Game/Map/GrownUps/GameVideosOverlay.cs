/*
 * Runs the videos area on top of GrownUpArea, reaching the menu through a VideosSectionHelper
 * found above it. Choosing a video shows the permission overlay and remembers the link. The base
 * class opens that link when the age check succeeds, and then calls LogChoice with the last video
 * name received.
 */
using Analytics;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.App.Services;

namespace Game.Map.GrownUps;

/// <summary>Shows videos. A child can choose one, but only a grown-up can open it.</summary>
public sealed class GameVideosOverlay : GrownUpArea
{
    private VideosSectionHelper? videosSectionHelper;
    private string currentVideoName = "";

    protected override Button? EntranceButton => videosSectionHelper?.GetVideosSectionButton;

    protected override AgeVerifier? AgeVerifier => videosSectionHelper?.GetAgeVerifier;

    protected override void OnStarted()
    {
        // Must be found before the base class starts, because that subscribes through
        // EntranceButton and AgeVerifier. Both are null without the helper, and nothing would be
        // subscribed.
        videosSectionHelper = FindAbove<VideosSectionHelper>();
        base.OnStarted();
    }

    public void ShowGameVideosOverlay()
    {
        if (Overlay is not { } overlay) return;
        overlay.Show();
        AnalyticsLogger.LogEvent(AnalyticsKeys.VIDEOS_PAGE_OPENED);
    }

    /// <summary>Called when a video is chosen. Asks for a grown-up.</summary>
    public void OnButtonPress(Hyperlink hyperlink)
    {
        videosSectionHelper.Alive()?.GetYoutubePermissionOverlay?.Show();
        currentHyperlink = hyperlink;
    }

    /// <summary>
    /// Only remembers the name for LogChoice; the overload with the link is what asks for a
    /// grown-up.
    /// </summary>
    public void OnButtonPress(string videoName) => currentVideoName = videoName;

    [Operation]
    public void OpenHyperLink() => currentHyperlink?.Open();

    protected override void Show() => ShowGameVideosOverlay();

    protected override void LogChoice() =>
        AnalyticsLogger.LogEvent(
            AnalyticsKeys.VIDEOS_LINK_PRESSED, new AnalyticsLogger.Parameter(AnalyticsKeys.VIDEOS_LINK_PRESSED_NAME, currentVideoName));

    protected override void SetMenuVisible(bool isVisible)
    {
        if (videosSectionHelper.Alive() is not { } helper) return;
        helper.GetLogoCanvas?.Enabled = isVisible;
        helper.GetMoreGamesHelper?.Object.Active = isVisible;
        EntranceButton?.Object.Active = isVisible;
    }
}
