using Engine.Objects;

namespace Game.App.Navigation;

/// <summary>What kind of place a scene is. Only its name tells, as links and buttons ask long before it is open.</summary>
public readonly record struct PlaceName(string Scene)
{
    public const string SERIALIZED_SCENE_PREFIX = "Serialized_";
    public const string DIY_SCENE_PREFIX = "Serialized_DIY_";
    public const string DIY_HOUSE_SCENE_PREFIX = "Serialized_DIY_House";
    public const string THEME_SCENE_PREFIX = "Serialized_Theme_";

    private const string ReadyMadeEnd = "_Scene";

    /// <summary>The place that is open.</summary>
    public static PlaceName Here => new(Scenes.Active.Name);

    /// <summary>Whatever is left here is still here at the next visit.</summary>
    public bool IsSaved => Begins(SERIALIZED_SCENE_PREFIX);

    /// <summary>Built by the player: walls and furniture can be chosen, and everybody may be here while being elsewhere too.</summary>
    public bool IsOwn => Begins(DIY_SCENE_PREFIX) || Begins("DIY_");

    /// <summary>One of the player's own that stands on a plot of the map.</summary>
    public bool IsOwnHouse => Begins(DIY_HOUSE_SCENE_PREFIX);

    /// <summary>The scenes that players begin and name themselves all play here: the place alone doesn't tell which.</summary>
    public bool IsForMany => IsOwn && !IsOwnHouse && OfReadyMade.Length == 0;

    /// <summary>A place for an occasion: a festival, a trip.</summary>
    public bool IsTheme => Begins(THEME_SCENE_PREFIX) || Begins("Theme_");

    /// <summary>What its files are named after.</summary>
    public string InFiles => Without(SERIALIZED_SCENE_PREFIX);

    /// <summary>What <see cref="OwnScene"/> knows a house by.</summary>
    public string OfHouse => Without(DIY_SCENE_PREFIX);

    /// <summary>What a ready-made scene of the player's own is called, such as "Picnic" in "Serialized_DIY_Picnic_Scene"; nothing for other places.</summary>
    public string OfReadyMade =>
        !IsOwnHouse && Begins(DIY_SCENE_PREFIX) && OfHouse is var name && name.EndsWith(ReadyMadeEnd, StringComparison.Ordinal) ? name[..^ReadyMadeEnd.Length] : "";

    /// <summary>Whether one of the ready-made scenes is called that, in small letters or large. They are saved like those that players build, so nobody else may be.</summary>
    public static bool IsReadyMade(string name) => Scenes.ExistsAlike($"{DIY_SCENE_PREFIX}{name}{ReadyMadeEnd}");

    public override string ToString() => Scene;

    private bool Begins(string prefix) => Scene.StartsWith(prefix, StringComparison.Ordinal);

    private string Without(string prefix) => Scene.Replace(prefix, "", StringComparison.Ordinal);
}
