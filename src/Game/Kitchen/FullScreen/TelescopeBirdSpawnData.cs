using Engine.Objects;

namespace Game.Kitchen.FullScreen;

/// <summary>A bird for the telescope, with its relative probability and its stars.</summary>
public sealed class TelescopeBirdSpawnData
{
    [Setup] public SceneObject? birdPrefab { get; private set; }
    [Setup] public float spawnWeight { get; private set; } = 1;
    [Setup] public int starsRewarded { get; private set; } = 1;
}
