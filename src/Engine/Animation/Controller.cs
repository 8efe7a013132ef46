using Engine.Objects;

namespace Engine.Animation;

/// <summary>States with their clips, and the triggers that lead from one to another.</summary>
public sealed class Controller : Asset
{
    private readonly Dictionary<string, State[]> any;

    private readonly HashSet<string> known;

    internal Controller(string key, IReadOnlyList<State> states, Dictionary<string, State[]> any)
    {
        Key = key;
        States = states;
        this.any = any;
        known = [.. any.Keys, .. states.SelectMany(static state => state.Next.Keys)];
        Triggers = [.. known.Select(static trigger => trigger.TrimStart('!')).Distinct()];
    }

    /// <summary>The triggers and flags that it knows, in the order in which it names them.</summary>
    public IReadOnlyList<string> Triggers { get; }

    /// <summary>The first is the start.</summary>
    internal IReadOnlyList<State> States { get; }

    /// <summary>Seconds that one round of a clip takes; none if there is no such clip.</summary>
    public float? LengthOf(string state) => States.FirstOrDefault(one => one.Name == state)?.Length;

    /// <summary>Whether a trigger means anything to it. A flag is one when it turns true, and with a ! when it turns false.</summary>
    internal bool Knows(string trigger) => known.Contains(trigger);

    /// <summary>Where a trigger leads from a state: to one of these by chance, or nowhere, which uses it up all the same. Null if it isn't meant.</summary>
    internal State[]? Lead(State from, string trigger) => from.Next.GetValueOrDefault(trigger) ?? any.GetValueOrDefault(trigger);
}
