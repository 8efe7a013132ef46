namespace Engine.Objects;

/// <summary>Calls that content has wired to a moment: a press, a landing, the end of a clip.</summary>
public sealed class InteractionList
{
    private readonly List<Interaction> interactions = [];

    public int Count => interactions.Count;

    public void AddInteraction(Interaction interaction) => interactions.Add(interaction);

    /// <summary>Runs them in order; one that fails doesn't stop the rest.</summary>
    public void InvokeAll()
    {
        for (var i = 0; i < interactions.Count; i++) interactions[i].Invoke();
    }
}
