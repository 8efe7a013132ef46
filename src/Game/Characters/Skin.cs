using Engine.Drawing;
using Engine.Objects;
using Game.Characters.Wardrobe;

namespace Game.Characters;

/// <summary>
/// A look. For things it is pictures that take the places of others of the same name. For people it is what their limbs wear,
/// since a doll finds the pictures for each pose by itself.
/// </summary>
public sealed class Skin : Asset
{
    [Setup] private string skinName = "";
    [Setup] private bool isSpecialUnlock;
    [Setup] private int starsToUnlock;
    [Setup] private List<Picture> sprites = [];
    [Setup] private Dictionary<string, string?> wear = [];
    [Setup] private string model = ""; // the doll on whom it is drawn, for a picture of it
    [Setup] private CharacterCustomizer.CharacterType characterType;
    [Setup] private bool canRecolor;
    [Setup] private Color themeColor = Color.White;
    [Setup] private Picture? icon;

    private Dictionary<string, Picture>? map;

    /// <summary>A look that is a single photo.</summary>
    /// <param name="photo">Named like the picture whose place it takes.</param>
    /// <param name="common">Lends all other pictures.</param>
    public static Skin FromPhoto(string name, Picture photo, Skin? common)
    {
        var skin = new Skin { Key = name };
        skin.Initialize(common, photo, [photo]);
        return skin;
    }

    /// <summary>Unique among all looks, since what a player has found is remembered by it.</summary>
    public string SkinName => skinName;

    /// <summary>It has to be found; no number of stars unlocks it.</summary>
    public bool IsSpecialUnlock => isSpecialUnlock;

    public int StarsNeededToUnlock => starsToUnlock;

    public IReadOnlyList<Picture> Sprites => sprites;

    /// <summary>Limbs of a doll, and what they wear by the words of the rig.</summary>
    public IReadOnlyDictionary<string, string?> Wear => wear;

    /// <summary>A haircut takes on the colour of its wearer.</summary>
    public bool IsHair => wear.Count > 0 && wear.Keys.All(static limb => limb.StartsWith("hair", StringComparison.Ordinal));

    /// <summary>Whom it fits.</summary>
    public CharacterCustomizer.CharacterType CharacterType => characterType;

    public bool CanRecolor => canRecolor;

    public Color ThemeColor => themeColor;

    /// <summary>What a button shows of it.</summary>
    public Picture? Icon => icon ??= wear.Count > 0 ? Clothes.Draw(model, wear) : sprites.FirstOrDefault();

    /// <summary>The picture for a name, if this look has one.</summary>
    public Picture? this[string name] => map?.GetValueOrDefault(name);

    /// <summary>Sorts its pictures by name, once.</summary>
    /// <param name="common">Lends the pictures that this look lacks.</param>
    public void Initialize(Skin? common) => Initialize(common, null, sprites);

    /// <summary>The same for a look that is made while playing, out of a photo for example.</summary>
    public void Initialize(Skin? common, Picture? icon, IEnumerable<Picture> sprites)
    {
        if (map is not null) return;
        map = [];
        this.icon = icon ?? this.icon;
        foreach (var sprite in common?.sprites ?? []) map[sprite.Name] = sprite;
        foreach (var sprite in sprites) map[sprite.Name] = sprite;
    }
}
