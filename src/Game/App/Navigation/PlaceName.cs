using Engine.Objects;
using Game.Places;
using Game.Places.Saving;

namespace Game.App.Navigation;

/// <summary>What kind of place a scene is. Only its name tells, as links and buttons ask long before it is open.</summary>
public readonly record struct PlaceName(string Scene)
{
    private const string ReadyMadeEnd = "_Scene";

    /// <summary>The place that is open.</summary>
    public static PlaceName Here => new(Scenes.Active.Name);

    /// <summary>Whatever is left here is still here at the next visit.</summary>
    public bool IsSaved => Begins(GameSerializer.SERIALIZED_SCENE_PREFIX);

    /// <summary>Built by the player: walls and furniture can be chosen, and everybody may be here while being elsewhere too.</summary>
    public bool IsOwn => Begins(GameSerializer.DIY_SCENE_PREFIX) || Begins("DIY_");

    /// <summary>One of the player's own that stands on a plot of the map.</summary>
    public bool IsOwnHouse => Begins(GameSerializer.DIY_HOUSE_SCENE_PREFIX);

    /// <summary>A place for an occasion: a festival, a trip.</summary>
    public bool IsTheme => Begins(GameSerializer.THEME_SCENE_PREFIX) || Begins("Theme_");

    public GameLogic.SceneType Type =>
        !IsSaved ? GameLogic.SceneType.Normal : IsOwn ? GameLogic.SceneType.DIY : IsTheme ? GameLogic.SceneType.Theme : GameLogic.SceneType.Serialized;

    /// <summary>What its files are named after.</summary>
    public string InFiles => Without(GameSerializer.SERIALIZED_SCENE_PREFIX);

    /// <summary>What <see cref="UserScenes.DIYSceneCoordinator"/> knows a house by.</summary>
    public string OfHouse => Without(GameSerializer.DIY_SCENE_PREFIX);

    /// <summary>What a ready-made scene of the player's own is called, such as "Picnic" in "Serialized_DIY_Picnic_Scene"; nothing for other places.</summary>
    public string OfReadyMade =>
        !IsOwnHouse && Begins(GameSerializer.DIY_SCENE_PREFIX) && OfHouse is var name && name.EndsWith(ReadyMadeEnd, StringComparison.Ordinal) ? name[..^ReadyMadeEnd.Length] : "";

    /// <summary>Whether one of the ready-made scenes is called that. They are saved like those that players build, so nobody else may be.</summary>
    public static bool IsReadyMade(string name) => Scenes.Exists($"{GameSerializer.DIY_SCENE_PREFIX}{name}{ReadyMadeEnd}");

    public override string ToString() => Scene;

    private bool Begins(string prefix) => Scene.StartsWith(prefix, StringComparison.Ordinal);

    private string Without(string prefix) => Scene.Replace(prefix, "", StringComparison.Ordinal);
}
