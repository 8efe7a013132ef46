using Engine.Content;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;

namespace Game.Map.GrownUps;

/// <summary>Stands above the videos area: there it finds its companions, also when a newer one has taken its place.</summary>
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

    /// <summary>From the question whether a grown-up is there to the gate.</summary>
    [Operation]
    public void ShowAgeVerifier()
    {
        ageVerifierOverlay.Alive()?.Show();
        GetYoutubePermissionOverlay?.Dismiss();
    }
}
