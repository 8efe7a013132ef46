namespace Engine.Animation;

/// <summary>One state of a controller: the clip that it plays, and what follows it.</summary>
internal sealed class State(string name)
{
    public const int Forever = int.MaxValue;

    public string Name => name;

    /// <summary>The length in seconds for which the clip is written; 0 if nothing in it moves.</summary>
    public float Length { get; init; }

    /// <summary>The greatest length if each round has a random one, to which the clip is stretched.</summary>
    public float MaxLength { get; init; }

    /// <summary>The number of rounds, or 0 if the clip doesn't loop.</summary>
    public int Rounds { get; init; }

    /// <summary>The time in seconds in which the previous look fades into this one.</summary>
    public float FadeDuration { get; init; }

    public PoseKey[] Poses { get; init; } = [];

    public WearTrack[] Wear { get; init; } = [];

    public PictureTrack[] Pictures { get; init; } = [];

    public ClipCall[] Calls { get; init; } = [];

    public Track[] Tracks { get; init; } = [];

    /// <summary>The path of the object towards which parts move in the channel <see cref="Channel.Go"/>.</summary>
    public string? Goal { get; init; }

    /// <summary>Whether nothing changes after the clip has been played, whatever happens around the object.</summary>
    public bool ComesToRest { get; init; }

    /// <summary>The states of which one follows at random when the clip has ended.</summary>
    public State[] Then { get; set; } = [];

    /// <summary>The states to which triggers lead from here. They take precedence over triggers that lead on from any state.</summary>
    public Dictionary<string, State[]> Transitions { get; set; } = [];

    public override string ToString() => name;
}
