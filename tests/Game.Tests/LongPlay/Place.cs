using Game.App.Navigation;
using Game.Tests.Places;

namespace Game.Tests.LongPlay;

/// <summary>A place to play in. Several places made by the player share a scene.</summary>
/// <param name="Own">The name of a place that the player has made; empty for all others.</param>
internal sealed record Place(string Scene, string Own = "")
{
    public static readonly Place[] All =
    [
        // No place leads to the rooms that come from the gallery.
        .. PlacesTests.All.Select(static row => row.Data)
            .Where(static scene => !new PlaceName(scene).IsOwn && !scene.StartsWith("Serialized_Shared", StringComparison.Ordinal))
            .Select(static scene => new Place(scene)),
        new("Serialized_DIY_House_EmptyHouse", "House_EmptyHouse"), new("Serialized_DIY_House_EmptyHouse", "House_Next"),
        new("Serialized_DIY_House_TreeHouse", "House_TreeHouse"), new("Serialized_DIY_Scene", "Castle"),
    ];

    public bool IsOwn => Own != "";

    public bool IsHouse => new PlaceName(Scene).IsOwnHouse;

    public string File => $"{(IsHouse ? $"diy_House_{Own}" : IsOwn ? $"diy_{Own}" : new PlaceName(Scene).FileName)}_gameData";

    public override string ToString() => IsOwn ? Own : Scene;
}
