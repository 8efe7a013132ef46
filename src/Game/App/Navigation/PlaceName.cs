using Engine.Objects;

namespace Game.App.Navigation;

/// <summary>Tells from a scene's name what kind of place it is, so that links and buttons know it before the scene is loaded.</summary>
public readonly record struct PlaceName(string Scene)
{
    public const string SERIALIZED_SCENE_PREFIX = "Serialized_";
    public const string DIY_SCENE_PREFIX = "Serialized_DIY_";
    public const string DIY_HOUSE_SCENE_PREFIX = "Serialized_DIY_House";
    public const string THEME_SCENE_PREFIX = "Serialized_Theme_";

    private const string ReadyMadeSuffix = "_Scene";

    /// <summary>The open place.</summary>
    public static PlaceName Current => new(Scenes.Active.Name);

    /// <summary>Whether the place is saved and restored on the next visit.</summary>
    public bool IsSaved => Begins(SERIALIZED_SCENE_PREFIX);

    /// <summary>
    /// Whether the player has built the place.
    /// Walls and furniture can be chosen there, and characters may be in other places at the same time.
    /// </summary>
    public bool IsOwn => Begins(DIY_SCENE_PREFIX) || Begins("DIY_");

    /// <summary>Whether this is one of the player's houses, which have plots on the map.</summary>
    public bool IsOwnHouse => Begins(DIY_HOUSE_SCENE_PREFIX);

    /// <summary>
    /// Whether several scenes made by the player use this place. <see cref="OwnScene.SaveName"/> tells which one is open.
    /// </summary>
    public bool HasManyOwnScenes => IsOwn && !IsOwnHouse && ReadyMadeName.Length == 0;

    /// <summary>Whether this is a place for a special occasion, such as a festival or a trip.</summary>
    public bool IsTheme => Begins(THEME_SCENE_PREFIX) || Begins("Theme_");

    /// <summary>The part of the name that is used for save files.</summary>
    public string FileName => Without(SERIALIZED_SCENE_PREFIX);

    /// <summary>The name of one of the player's houses, as <see cref="OwnScene"/> uses it.</summary>
    public string HouseName => Without(DIY_SCENE_PREFIX);

    /// <summary>
    /// The name of a scene that comes with the game, but can be changed like those made by the player,
    /// such as "Picnic" in "Serialized_DIY_Picnic_Scene". Empty for other places.
    /// </summary>
    public string ReadyMadeName =>
        !IsOwnHouse && Begins(DIY_SCENE_PREFIX) && HouseName is var name && name.EndsWith(ReadyMadeSuffix, StringComparison.Ordinal)
            ? name[..^ReadyMadeSuffix.Length]
            : "";

    /// <summary>
    /// Whether a scene has this <see cref="ReadyMadeName"/>, ignoring case.
    /// Players can't use such names for their scenes, since both kinds are saved in the same way.
    /// </summary>
    public static bool IsReadyMade(string name) => Scenes.ExistsIgnoringCase($"{DIY_SCENE_PREFIX}{name}{ReadyMadeSuffix}");

    public override string ToString() => Scene;

    private bool Begins(string prefix) => Scene.StartsWith(prefix, StringComparison.Ordinal);

    private string Without(string prefix) => Scene.Replace(prefix, "", StringComparison.Ordinal);
}
