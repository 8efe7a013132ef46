/*
 * Holds the menu's button, its image, the logo canvas, the age check and the videos section for
 * MoreGamesOverlay, which finds this component above itself. Each getter passes its field through
 * Alive() on every read, and callers must be ready for null.
 */
using Engine.Content;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;

namespace Game.Map.GrownUps;

/// <summary>Gives <see cref="MoreGamesOverlay"/>, or a downloaded version of it, access to the components around it.</summary>
[NotForPacks]
public sealed class MoreGamesHelper : Component
{
    [Setup] private Button? moreGamesButton;
    [Setup] private Image? moreGamesButtonImage;
    [Setup] private Canvas? logoCanvas;
    [Setup] private AgeVerifier? ageVerifier;
    [Setup] private VideosSectionHelper? videosSectionHelper;

    public Button? GetMoreGamesButton => moreGamesButton.Alive();

    public Image? GetMoreGamesButtonImage => moreGamesButtonImage.Alive();

    public Canvas? GetLogoCanvas => logoCanvas.Alive();

    public AgeVerifier? GetAgeVerifier => ageVerifier.Alive();

    public VideosSectionHelper? GetVideosSectionHelper => videosSectionHelper.Alive();
}
