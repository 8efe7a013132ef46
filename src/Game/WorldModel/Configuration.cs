using Engine.Objects;

namespace Game.WorldModel;

/// <summary>A scene's settings for picking up, falling and landing.</summary>
public sealed class Configuration : Component
{
    private static Configuration? instance;

    [Setup] public float charToMicProximityThreshold { get; private set; }

    /// <summary>Duration of every fall in seconds, whatever its height.</summary>
    [Setup] public float timeToFall { get; private set; } = 1;

    /// <summary>Seconds that a picked-up item takes to reach the finger.</summary>
    [Setup] public float timeToPickUp { get; private set; } = 0.1f;

    /// <summary>By how much an item may be wider than a surface on which it lands.</summary>
    [Setup] public float maxDroppedSurfaceDifference { get; private set; } = 0.3f;

    /// <summary>Offset from a surface's upper edge; negative, since items rest a little below that edge.</summary>
    [Setup] public float baseDestinationOffset { get; private set; } = -0.1f;

    public static Configuration? Instance => instance.Alive();

    protected override void OnCreated()
    {
        if (Instance is null) instance = this;
        else Object.Destroy();
    }
}
