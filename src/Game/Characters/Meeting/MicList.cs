using Engine.Objects;
using Game.WorldModel;

namespace Game.Characters.Meeting;

/// <summary>Finds the microphones in the scene.</summary>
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

    /// <summary>Returns the nearest free microphone within reach, null if there is none.</summary>
    public static Mic? FindNearbyMic(Character character) => FindNearbyMic(character, static mic => mic.IsAvailable);

    /// <summary>Returns the microphone that the character was using when the room was saved, null if there was none.</summary>
    public static Mic? FindMicOf(Character character) =>
        FindNearbyMic(character, mic => mic.IsAvailable && mic.IsAtSingerPosition(character));

    private static Mic? FindNearbyMic(Character character, Predicate<Mic> isSuitable)
    {
        if (configuration.Alive() is not { charToMicProximityThreshold: var reach }) return null;
        return mics.FindNearest(character.Object, mic => isSuitable(mic) ? reach * reach : 0);
    }
}
