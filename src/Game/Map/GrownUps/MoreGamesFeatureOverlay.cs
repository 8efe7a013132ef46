/*
 * Fills the layout that fits the screen with the game's icon, logo and name, and changes its
 * background picture in a routine. MoreGamesOverlay works out the three shape flags and passes
 * them to Initialize each time the area opens. All layouts share one routine field, so starting a
 * background stops the one before.
 */
using Engine.Content;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;

namespace Game.Map.GrownUps;

/// <summary>A large tile for one game, with a layout for each of three screen shapes and changing background pictures.</summary>
[NotForPacks]
public sealed class MoreGamesFeatureOverlay : Component
{
    [Setup] private Picture? icon;
    [Setup] private Picture? textIcon;
    [Setup] private string text = "";
    [Setup] private List<Picture?> bgImages = [];
    [Setup] private float duration = 2;
    [Setup] private Image? longAspectIconImage;
    [Setup] private Image? longAspectTextIcon;
    [Setup] private Label? longAspectVessaText;
    [Setup] private Image? longAspectBg;
    [Setup] private Image? shortAspectIconImage;
    [Setup] private Image? shortAspectTextIcon;
    [Setup] private Label? shortAspectVessaText;
    [Setup] private Image? shortAspectBg;
    [Setup] private Image? iconImage;
    [Setup] private Image? textIconImage;
    [Setup] private Label? vessaText;
    [Setup] private Image? bg;

    private Routine? backgroundRoutine;

    public Picture? Icon => icon;

    /// <summary>
    /// The flags are meant to exclude one another: if two were set, the later layout would stop the
    /// background routine of the earlier one.
    /// </summary>
    public void Initialize(bool isLongAspect, bool isShortAspect, bool is169Aspect)
    {
        if (isLongAspect) Show(longAspectIconImage, longAspectTextIcon, longAspectVessaText, longAspectBg);
        if (isShortAspect) Show(shortAspectIconImage, shortAspectTextIcon, shortAspectVessaText, shortAspectBg);
        if (is169Aspect) Show(iconImage, textIconImage, vessaText, bg);
    }

    private void Show(Image? iconTarget, Image? textIconTarget, Label? nameTarget, Image? background)
    {
        GameLabel.Show((icon, iconTarget), (textIcon, textIconTarget), (text, nameTarget));
        if (background is null) return;
        // Called each time the area opens, but only one routine may change the background.
        this.EnsureCoroutineStopped(ref backgroundRoutine);
        backgroundRoutine = StartRoutine(ChangeBackgrounds(background));
    }

    private IEnumerator<Wait> ChangeBackgrounds(Image background)
    {
        // With pictures at 0 and 2 in a list of three, this shows 0, then 2, then starts again at
        // (2 + 1) % 3 = 0. An empty list, or one without pictures, gives -1 at once, so the
        // remainder is never taken by zero.
        for (var i = bgImages.FindIndex(HasPicture); i >= 0; i = bgImages.FindIndex((i + 1) % bgImages.Count, HasPicture))
        {
            background.Picture = bgImages[i];
            yield return Wait.RealSeconds(duration);
        }
    }

    private static bool HasPicture(Picture? picture) => picture is not null;
}
