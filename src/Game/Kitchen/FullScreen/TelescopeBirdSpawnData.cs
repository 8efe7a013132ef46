using Engine.Objects;

namespace Game.Kitchen.FullScreen;

/// <summary>A bird that can be seen through the telescope, how often it comes, and what it is worth.</summary>
public sealed class TelescopeBirdSpawnData
{
    [Setup] public SceneObject? birdPrefab { get; private set; }
    [Setup] public float spawnWeight { get; private set; } = 1;
    [Setup] public int starsRewarded { get; private set; } = 1;
}
