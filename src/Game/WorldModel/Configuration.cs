using Engine.Objects;

namespace Game.WorldModel;

/// <summary>How picking up, falling and landing feel in a scene.</summary>
public sealed class Configuration : Component
{
    private static Configuration? instance;

    [Setup] public float charToMicProximityThreshold { get; private set; }

    /// <summary>Seconds that every fall takes, whatever its height.</summary>
    [Setup] public float timeToFall { get; private set; } = 1;

    /// <summary>Seconds in which a thing glides to the finger.</summary>
    [Setup] public float timeToPickUp { get; private set; } = 0.1f;

    /// <summary>How much wider than a surface a thing may be and still land on it.</summary>
    [Setup] public float maxDroppedSurfaceDifference { get; private set; } = 0.3f;

    /// <summary>Things rest a little below the upper edge of what they stand on.</summary>
    [Setup] public float baseDestinationOffset { get; private set; } = -0.1f;

    public static Configuration? Instance => instance.Alive();

    protected override void OnCreated()
    {
        if (Instance is null) instance = this;
        else Object.Destroy();
    }
}
