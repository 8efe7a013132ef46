using Engine.Objects;
using Game.WorldModel;

namespace Game.Characters.Meeting;

/// <summary>Knows all microphones of the scene.</summary>
public sealed class MicList : Component
{
    private static readonly NearbyPoints<Mic> mics = new();
    private static Configuration? configuration;

    protected override void OnCreated()
    {
        mics.AddAll();
        Mic.OnEnabledEvent += mics.Add;
        Mic.OnDisabledEvent += mics.Remove;
    }

    protected override void OnStarted() => configuration = Configuration.Instance;

    protected override void OnDestroyed()
    {
        Mic.OnEnabledEvent -= mics.Add;
        Mic.OnDisabledEvent -= mics.Remove;
    }

    /// <summary>The nearest that is free and in reach.</summary>
    public static Mic? FindNearbyMic(Character character) => FindNearbyMic(character, static mic => mic.IsAvailable);

    /// <summary>The one that she stood at when the room was saved.</summary>
    public static Mic? FindMicOf(Character character) => FindNearbyMic(character, mic => mic.IsAvailable && mic.IsBefore(character));

    private static Mic? FindNearbyMic(Character character, Predicate<Mic> counts)
    {
        if (configuration.Alive() is not { charToMicProximityThreshold: var reach }) return null;
        return mics.FindNearest(character.Object, mic => counts(mic) ? reach * reach : 0);
    }
}
