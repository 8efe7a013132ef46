namespace Engine.Animation;

/// <summary>One state of a controller: the clip that it plays, and what follows it.</summary>
internal sealed class State(string name)
{
    public const int Forever = int.MaxValue;

    public string Name => name;

    /// <summary>Seconds that it lasts; 0 if nothing in it moves. The clip is written for this length.</summary>
    public float Length { get; init; }

    /// <summary>The longest that it may last, if that is drawn anew each time; the clip then stretches.</summary>
    public float Longest { get; init; }

    /// <summary>How many rounds it makes; 0 if it doesn't loop.</summary>
    public int Rounds { get; init; }

    /// <summary>Seconds in which the last look melts into this one.</summary>
    public float Fade { get; init; }

    public PoseKey[] Poses { get; init; } = [];

    public WearTrack[] Wear { get; init; } = [];

    public PictureTrack[] Pictures { get; init; } = [];

    public ClipCall[] Calls { get; init; } = [];

    public Track[] Tracks { get; init; } = [];

    /// <summary>The object that parts on their way go to.</summary>
    public string? Goal { get; init; }

    /// <summary>Whether it looks the same for good once it has played, whatever happens around it.</summary>
    public bool ComesToRest { get; init; }

    /// <summary>The states that may follow by themselves; one of them by chance.</summary>
    public State[] Then { get; set; } = [];

    /// <summary>Where triggers lead from here, before those that lead from everywhere.</summary>
    public Dictionary<string, State[]> Next { get; set; } = [];

    public override string ToString() => name;
}
