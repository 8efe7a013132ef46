using Engine.Content;
using Engine.Dolls;
using Engine.Drawing;
using Engine.Objects;
using Game.Characters.Wardrobe;

namespace Game.Characters;

/// <summary>
/// A look for objects or characters. For an object, it has pictures that replace the original ones with the same names.
/// For a character, it has clothes for the limbs; the doll finds the pictures for each pose.
/// </summary>
public sealed class Skin : Asset, IContentChecked
{
    [Setup] private string skinName = "";
    [Setup] private bool isSpecialUnlock;
    [Setup] private int starsToUnlock;
    [Setup] private List<Picture> sprites = [];
    [Setup] private Dictionary<string, string?> wear = [];
    [Setup] private string model = ""; // figure of the rig whose body the clothes fit, for drawing the icon
    [Setup] private CharacterCustomizer.CharacterType characterType;
    [Setup] private bool canRecolor;
    [Setup] private Color themeColor = Color.White;
    [Setup] private Picture? icon;

    private Dictionary<string, Picture>? map;

    /// <summary>Creates a skin that consists of a single photo.</summary>
    /// <param name="photo">Has the same name as the picture that it replaces.</param>
    /// <param name="common">Provides all other pictures.</param>
    public static Skin FromPhoto(string name, Picture photo, Skin? common)
    {
        var skin = new Skin { Key = name };
        skin.Initialize(common, photo, [photo]);
        return skin;
    }

    /// <summary>Unique among all skins, since the special outfits that the player has found are saved by this name.</summary>
    public string SkinName => skinName;

    /// <summary>Whether the player has to find a token for the skin. No number of stars unlocks it.</summary>
    public bool IsSpecialUnlock => isSpecialUnlock;

    public int StarsNeededToUnlock => starsToUnlock;

    public IReadOnlyList<Picture> Sprites => sprites;

    /// <summary>Limbs of a doll and what they wear, by the names in the rig.</summary>
    public IReadOnlyDictionary<string, string?> Wear => wear;

    /// <summary>Whether the skin is a haircut, which takes on the hair colour of its wearer.</summary>
    public bool IsHair => wear.Count > 0 && wear.Keys.All(static limb => limb.StartsWith("hair", StringComparison.Ordinal));

    /// <summary>The size of the characters that the skin fits.</summary>
    public CharacterCustomizer.CharacterType CharacterType => characterType;

    public bool CanRecolor => canRecolor;

    public Color ThemeColor => themeColor;

    /// <summary>The picture on the skin's button.</summary>
    public Picture? Icon => icon ??= wear.Count > 0 ? ClothesPictures.Draw(model, wear) : sprites.FirstOrDefault();

    /// <summary>Returns the picture with a name, null if the skin has none.</summary>
    public Picture? this[string name] => map?.GetValueOrDefault(name);

    /// <summary>Sorts the pictures by name. Has an effect only once.</summary>
    /// <param name="common">Provides the pictures that this skin lacks.</param>
    public void Initialize(Skin? common) => Initialize(common, null, sprites);

    /// <summary>Finds clothes without a picture. The character would go without them.</summary>
    IEnumerable<string> IContentChecked.FindFaults(bool isInScene)
    {
        if (wear.Count == 0) yield break;
        if (!Rig.Current.Has(model)) yield return $"There is no doll \"{model}\" to be the \"model\"";
        else
        {
            foreach (var (limb, garment) in wear)
                if (garment is not (null or "none") && !Rig.Current.Find(model).HasPicture(garment))
                    yield return $"There is no picture \"{garment}\" for {limb}";
        }
    }

    /// <summary>Initializes a skin that is created during the game, for example from a photo.</summary>
    public void Initialize(Skin? common, Picture? icon, IEnumerable<Picture> sprites)
    {
        if (map is not null) return;
        map = [];
        this.icon = icon ?? this.icon;
        foreach (var sprite in common?.sprites ?? []) map[sprite.Name] = sprite;
        foreach (var sprite in sprites) map[sprite.Name] = sprite;
    }
}
