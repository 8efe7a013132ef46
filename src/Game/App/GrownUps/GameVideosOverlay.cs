/*
 * Connects the videos button, the chosen link and the age check. A click on the button shows the
 * overlay; choosing a video stores its link and name through the two OnButtonPress overloads and
 * asks for permission; a successful age check then opens the stored link and logs the name. The
 * button and the age check belong to a VideosSectionHelper that is looked up at the start.
 */
using System.Numerics;
using Analytics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.App.Services;

namespace Game.App.GrownUps;

/// <summary>The videos area: lets a child choose, and a grown-up open what was chosen.</summary>
public sealed class GameVideosOverlay : GrownUpArea
{
    private VideosSectionHelper? videosSectionHelper;
    private Hyperlink? currentHyperlink;
    private string currentVideoName = "";

    private SceneObject? Button => videosSectionHelper.Alive()?.GetVideosSectionButton?.Object;

    protected override void OnStarted()
    {
        videosSectionHelper = Find<VideosSectionHelper>();
        if (videosSectionHelper?.GetVideosSectionButton is { } button) button.OnClick += ShowGameVideosOverlay;
        if (videosSectionHelper?.GetAgeVerifier is { } gate) gate.OnAgeVerificationSuccessfulEvent += OnAgeVerificationSuccessful;
    }

    protected override void OnDestroyed()
    {
        if (videosSectionHelper?.GetVideosSectionButton is { } button) button.OnClick -= ShowGameVideosOverlay;
        if (videosSectionHelper?.GetAgeVerifier is { } gate) gate.OnAgeVerificationSuccessfulEvent -= OnAgeVerificationSuccessful;
    }

    public void ShowGameVideosOverlay()
    {
        if (Overlay is not { } videos) return;
        videos.Show();
        AnalyticsLogger.LogEvent(AnalyticsKeys.VIDEOS_PAGE_OPENED);
    }

    /// <summary>A video was chosen: now a grown-up is needed.</summary>
    public void OnButtonPress(Hyperlink hyperlink)
    {
        videosSectionHelper.Alive()?.GetYoutubePermissionOverlay?.Show();
        currentHyperlink = hyperlink;
    }

    /// <summary>
    /// Only stores the name for the analytics event. It has to be called in addition to the other
    /// overload and before the age check succeeds, or the event carries the previous name, or an
    /// empty one.
    /// </summary>
    public void OnButtonPress(string videoName) => currentVideoName = videoName;

    public void OnAgeVerificationSuccessful()
    {
        // The age check can succeed before any link was chosen here; then nothing is opened or
        // logged.
        if (currentHyperlink is null) return;
        OpenHyperLink();
        AnalyticsLogger.LogEvent(AnalyticsKeys.VIDEOS_LINK_PRESSED, new AnalyticsLogger.Parameter(AnalyticsKeys.VIDEOS_LINK_PRESSED_NAME, currentVideoName));
    }

    [Operation]
    public void OpenHyperLink() => currentHyperlink?.Open();

    protected override void SwitchMenu(bool on)
    {
        if (videosSectionHelper.Alive() is not { } helper) return;
        if (helper.GetLogoCanvas is { } canvas) canvas.Enabled = on;
        if (helper.GetMoreGamesHelper is { } moreGames) moreGames.Object.Active = on;
        if (Button is { } button) button.Active = on;
    }
}
