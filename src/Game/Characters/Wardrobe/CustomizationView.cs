using Engine.Dolls;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Storage;

namespace Game.Characters.Wardrobe;

/// <summary>
/// Shows clothes, or a haircut alone or on a character's head.
/// If a skin consists of several pictures, the end of each picture's name decides where it is shown.
/// </summary>
public sealed class CustomizationView : Component
{
    private const string HairColorKey = "HairColor";
    private const string BodyColorKey = "BodyColor";

    [Setup] private Image? clothes; // everything that a doll wears, as one picture
    [Setup] private Image? dress;
    [Setup] private Image? sleeveLeft;
    [Setup] private Image? sleeveRight;
    [Setup] private Image? pantsLeft;
    [Setup] private Image? pantsRight;
    [Setup] private Image? shoeLeft;
    [Setup] private Image? shoeRight;
    [Setup] private Image? headgear;
    [Setup] private Image? frontHair;
    [Setup] private Image? backHair;
    [Setup] private Image? Head;
    [Setup] private string defaultHairColor = "";
    [Setup] private string defaultSkinColor = "";

    private (string Figure, Color Skin, Color Hair)? wearer; // the character on whose head the haircut is shown; null for none

    private (Image? Image, string Ending)[] Parts =>
    [
        (dress, "Dress"), (sleeveLeft, "Sleeve_Left"), (sleeveRight, "Sleeve_Right"),
        (pantsLeft, "Pants_Left"), (pantsRight, "Pants_Right"), (shoeLeft, "Shoe_Left"), (shoeRight, "Shoe_Right"),
        (headgear, "Headgear"), (frontHair, "Hair_Front"), (backHair, "Hair_Back"),
    ];

    public void Draw(Skin skin)
    {
        wearer = null;
        Show(clothes, skin.Wear.Count > 0 ? skin.Icon : null);
        foreach (var (image, ending) in Parts)
            Show(image, skin.Sprites.LastOrDefault(sprite => sprite.Name.EndsWith(ending, StringComparison.Ordinal)));
        if (Color.TryParse(Settings.GetText(HairColorKey, defaultHairColor), out var hair))
        {
            SetTint(frontHair, hair);
            SetTint(backHair, hair);
        }
        if (Color.TryParse(Settings.GetText(BodyColorKey, defaultSkinColor), out var skinColor)) SetTint(Head, skinColor);
    }

    /// <summary>Shows a haircut on a character's head.</summary>
    public void DrawOn(Doll doll, Skin skin)
    {
        var newWearer = (doll.Figure, doll.GetColor("skin"), doll.GetColor("hair"));
        if (!skin.IsHair || wearer == newWearer) return;
        wearer = newWearer;
        Show(clothes, HeadPictures.Draw(doll, skin.Wear));
    }

    private static void Show(Image? image, Picture? picture)
    {
        if (image is null) return;
        image.Picture = picture;
        image.Enabled = picture is not null;
    }

    private static void SetTint(Image? image, Color color) => image?.Tint = color;
}
