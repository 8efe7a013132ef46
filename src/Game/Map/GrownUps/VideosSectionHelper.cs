using Engine.Content;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;

namespace Game.Map.GrownUps;

/// <summary>Gives <see cref="GameVideosOverlay"/>, or a downloaded version of it, access to the components around it.</summary>
[NotForPacks]
public sealed class VideosSectionHelper : Component
{
    [Setup] private MoreGamesHelper? moreGamesHelper;
    [Setup] private Button? videosSectionButton;
    [Setup] private Canvas? logoCanvas;
    [Setup] private AgeVerifier? ageVerifier;
    [Setup] private Trellum.UI.Overlay? youtubePermissionOverlay;

    private Trellum.UI.Overlay? ageVerifierOverlay;

    public MoreGamesHelper? GetMoreGamesHelper => moreGamesHelper.Alive();

    public Button? GetVideosSectionButton => videosSectionButton.Alive();

    public Canvas? GetLogoCanvas => logoCanvas.Alive();

    public AgeVerifier? GetAgeVerifier => ageVerifier.Alive();

    public Trellum.UI.Overlay? GetYoutubePermissionOverlay => youtubePermissionOverlay.Alive();

    protected override void OnStarted() => ageVerifierOverlay = GetAgeVerifier?.Get<Trellum.UI.Overlay>();

    /// <summary>Replaces the question for a grown-up by the age check.</summary>
    [Operation]
    public void ShowAgeVerifier()
    {
        ageVerifierOverlay.Alive()?.Show();
        GetYoutubePermissionOverlay?.Dismiss();
    }
}
