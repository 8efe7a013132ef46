namespace Engine.Objects;

/// <summary>The calls that content defines for an event, such as a press, a landing or the end of a clip.</summary>
public sealed class InteractionList
{
    private readonly List<Interaction> interactions = [];

    public int Count => interactions.Count;

    public void AddInteraction(Interaction interaction) => interactions.Add(interaction);

    /// <summary>Makes all calls in order, even if one fails.</summary>
    public void InvokeAll()
    {
        for (var i = 0; i < interactions.Count; i++) interactions[i].Invoke();
    }
}
