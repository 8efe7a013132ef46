using Engine.Objects;

namespace Engine.Animation;

/// <summary>A set of states with their clips, and the triggers that lead from one state to another.</summary>
public sealed class Controller : Asset
{
    private readonly Dictionary<string, State[]> anyStateTransitions;
    private readonly HashSet<string> knownTriggers;

    internal Controller(string key, IReadOnlyList<State> states, Dictionary<string, State[]> anyStateTransitions)
    {
        Key = key;
        States = states;
        this.anyStateTransitions = anyStateTransitions;
        knownTriggers = [.. anyStateTransitions.Keys, .. states.SelectMany(static state => state.Transitions.Keys)];
        Triggers = [.. knownTriggers.Select(static trigger => trigger.TrimStart('!')).Distinct()];
    }

    /// <summary>The names of its triggers and flags. Those that apply in any state come first.</summary>
    public IReadOnlyList<string> Triggers { get; }

    /// <summary>All states. The first one is the start.</summary>
    internal IReadOnlyList<State> States { get; }

    /// <summary>Returns the length of a state's clip in seconds, or of one round if it loops. Null if there is no such state.</summary>
    public float? GetLength(string state) => States.FirstOrDefault(candidate => candidate.Name == state)?.Length;

    /// <summary>Whether it reacts to a trigger. A flag triggers its name when it turns true, and !name when it turns false.</summary>
    internal bool ReactsTo(string trigger) => knownTriggers.Contains(trigger);

    /// <summary>
    /// Returns the states to which a trigger leads, one of which is chosen at random. If there are none, the trigger is used up without
    /// effect. Null if the controller doesn't react to it.
    /// </summary>
    internal State[]? FindTargets(State from, string trigger) =>
        from.Transitions.GetValueOrDefault(trigger) ?? anyStateTransitions.GetValueOrDefault(trigger);
}
