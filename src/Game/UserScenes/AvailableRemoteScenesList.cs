namespace Game.UserScenes;

/// <summary>The places currently on offer, by category, as keys of <see cref="RemoteSceneData"/>. A file on the content network.</summary>
public sealed class AvailableRemoteScenesList
{
    public List<string> freeCityScenes { get; set; } = [];
    public List<string> availableCityScenes { get; set; } = [];
    public List<string> comingSoonCityScenes { get; set; } = [];
    public List<string> comingNextCityScenes { get; set; } = [];
    public List<string> freeFestivalScenes { get; set; } = [];
    public List<string> availableFestivalScenes { get; set; } = [];
    public List<string> comingSoonFestivalScenes { get; set; } = [];
    public List<string> comingNextFestivalScenes { get; set; } = [];
    public List<string> freeMapScenes { get; set; } = [];
    public List<string> availableMapScenes { get; set; } = [];
    public List<string> comingSoonMapScenes { get; set; } = [];
    public List<string> comingNextMapScenes { get; set; } = [];
    public List<string> availableDiyHouseScenes { get; set; } = [];
    public List<string> comingSoonDiyHouseScenes { get; set; } = [];
    public List<string> comingNextDiyHouseScenes { get; set; } = [];
    public List<NewScenesData> newScenes { get; set; } = [];

    /// <summary>Places that no menu lists.</summary>
    public List<string> otherScenes { get; set; } = [];

    /// <summary>Places whose content is removed from players' devices.</summary>
    public List<string> scenesToDelete { get; set; } = [];
}
